/** An answer other than success; its message is shown to people, so it is German. */
export class Refusal extends Error {
  constructor(
    readonly statusCode: number,
    message: string,
  ) {
    super(message);
  }
}

/** Passes on what was found, or answers 404. */
export function found<T>(record: T | undefined): T {
  if (record === undefined) throw new Refusal(404, 'Das gibt es nicht (mehr).');
  return record;
}
