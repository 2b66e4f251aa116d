/** Letters on the buttons that make a text bold ("fett"), italic ("kursiv") or underlined. */
export const TextFormatLabels = { bold: 'F', italic: 'K', underline: 'U' };

/** In the order in which they stand; the tooltip is also read out. */
export const textFormats = [
  { key: 'bold', label: TextFormatLabels.bold, tooltip: 'Fettgedruckt' },
  { key: 'italic', label: TextFormatLabels.italic, tooltip: 'Kursiv' },
  { key: 'underline', label: TextFormatLabels.underline, tooltip: 'Unterstrichen' },
] as const;
