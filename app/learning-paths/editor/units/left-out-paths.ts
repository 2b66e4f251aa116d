/** Says why a list of paths is shorter than expected. */
export function leftOutPaths(count: number): string {
  const paths = count === 1 ? '1 Lernpfad wird nicht angezeigt, da er' : `${count} Lernpfade werden nicht angezeigt, da sie`;
  return `${paths} zu Endlosschleifen führen ${count === 1 ? 'würde' : 'würden'}.`;
}
