/** The chosen file, if any: people can also cancel the choice. */
export function firstFileOfInput(input: HTMLInputElement): File | undefined {
  return input.files?.[0];
}
