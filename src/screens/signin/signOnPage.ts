/** The address of an enterprise's sign-on page; null when the service's answer is something else, such as an error page. */
export function signOnAddress(answer: string): string | null {
  const address = answer.trim();
  return /^https?:\/\/\S+$/.test(address) ? address : null;
}

/** The token that the sign-on page leaves in its address, up to the end. Other hosts are not trusted. */
export function signOnToken(address: string, page: string): string | null {
  const host = hostOf(address);
  if (host === null || host !== hostOf(page)) return null;
  const start = address.lastIndexOf('jwt=');
  return start < 0 ? null : address.slice(start + 'jwt='.length) || null;
}

function hostOf(address: string): string | null {
  try {
    return new URL(address).hostname || null;
  } catch {
    return null;
  }
}
