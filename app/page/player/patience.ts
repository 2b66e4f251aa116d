/** Waits for the work, but no longer than this (milliseconds); the work itself goes on. Tells whether it has ended. */
export async function waitFor(work: Promise<unknown>, patience: number): Promise<boolean> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const expiry = new Promise<false>((resolve) => (timer = setTimeout(() => resolve(false), patience)));
  return Promise.race([work.then(() => true), expiry]).finally(() => clearTimeout(timer));
}
