/** Waits for the promise; null when the timeout passes first. */
export function withTimeout<Answer>(answer: Promise<Answer>, milliseconds = 10_000): Promise<Answer | null> {
  let timer: ReturnType<typeof setTimeout>;
  const tooLate = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), milliseconds);
  });
  return Promise.race([answer, tooLate]).finally(() => clearTimeout(timer));
}
