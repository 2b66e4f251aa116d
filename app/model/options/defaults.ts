// Apart from the long lists to choose from, which hardly anybody needs on the first board.

export const defaultTtsVoice = 'de-DE-ConradNeural';

/** A CSS font family, the first of those offered. */
export const defaultFontFamily = 'Arial, sans-serif';
