/** A stored value that the choices no longer offer becomes the first of them. */
export function knownOption(options: readonly { value: string }[], value: string): string {
  return options.some((option) => option.value === value) ? value : options[0].value;
}
