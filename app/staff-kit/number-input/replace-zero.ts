/** For each key: beside a 0 the kit would make 30 or nothing of a typed 3, depending on where the cursor stands. */
export function replaceZero({ key, target }: KeyboardEvent): void {
  if (!/^\d$/.test(key) || !(target instanceof HTMLInputElement)) return;
  const [comma, end, caret] = [target.value.indexOf(','), target.value.search(/[^\d,]|$/), target.selectionStart ?? 0];
  const isFraction = comma >= 0 && caret > comma && caret < end; // behind it there is no room
  if (!isFraction && parseFloat(target.value.replace(',', '.')) === 0) target.select();
}
