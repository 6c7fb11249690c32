/** The content of a `file:` or `blob:` address. On phones a missing file is no error of `fetch`, but a 404 with a text. */
export async function readFile(uri: string): Promise<Blob> {
  const answer = await fetch(uri);
  if (!answer.ok) throw new Error(`The file ${uri} cannot be read`);
  return answer.blob();
}
