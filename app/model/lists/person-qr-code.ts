/** What a person's code for sign-in lists holds, as JSON. It is no login. */
export interface PersonQrCode {
  firstname: string;
  lastname: string;
}

/** Missing names are empty; nothing for a text that is no such code at all. */
export function readPersonQrCode(text: string): PersonQrCode | undefined {
  try {
    const { firstname, lastname } = JSON.parse(text) as Partial<Record<keyof PersonQrCode, unknown>>;
    return { firstname: textOf(firstname), lastname: textOf(lastname) };
  } catch {
    return undefined;
  }
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value : '';
}
