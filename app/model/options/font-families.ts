import { defaultFontFamily } from './defaults';

/** The first entry is the font of every new text; `value` is a CSS font family. */
export const FontFamilies = [
  { description: 'Arial', value: defaultFontFamily },
  { description: 'Times New Roman', value: '"Times New Roman", serif' },
  { description: 'Verdana', value: 'Verdana, sans-serif' },
  { description: 'Tahoma', value: 'Tahoma, sans-serif' },
  { description: 'Trebuchet MS', value: '"Trebuchet MS", sans-serif' },
  { description: 'Georgia', value: '"Georgia", serif' },
  { description: 'Garamond', value: '"Garamond", serif' },
  { description: 'Courier New', value: '"Courier New", monospace' },
  { description: 'Brush Script MT', value: '"Brush Script MT", cursive' },
  { description: 'Roboto', value: '"Roboto", sans-serif' },
  { description: 'DM Sans', value: '"DM Sans", sans-serif' },
  { description: 'Fira Sans', value: '"Fira Sans", sans-serif' },
  { description: 'Lexend', value: '"Lexend", sans-serif' },
  { description: 'Fredoka', value: '"Fredoka", sans-serif' },
  { description: 'Nunito', value: '"Nunito", sans-serif' },
];
