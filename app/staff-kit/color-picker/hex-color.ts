/** "#" and lower-case digits, as colours are stored. */
export function normalisedColor(text: string): string {
  return (text.startsWith('#') ? text : `#${text}`).toLowerCase();
}

/** Six digits, or eight when the colour is partly transparent. */
export function isCompleteColor(color: string): boolean {
  return /^#([\da-f]{6}|[\da-f]{8})$/i.test(color);
}

/** What people mean by one digit (a grey) or three; any other text stays as it is. */
export function completedColor(color: string): string {
  if (!/^#([\da-f]|[\da-f]{3})$/i.test(color)) return color;
  const digits = color.slice(1);
  return `#${digits.length === 1 ? digits.repeat(6) : digits.replace(/./g, '$&$&')}`;
}

/** Six digits for any CSS colour: they may have been stored by their names. */
export function hexColor(color: string): string {
  const context = document.createElement('canvas').getContext('2d');
  if (context) context.fillStyle = color;
  return String(context?.fillStyle ?? '#000000').slice(0, 7);
}
