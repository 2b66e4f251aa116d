import type { TreeNode } from 'primeng/api';
import type { PrimeNGConfigType } from 'primeng/config';
import type { MultiSelect } from 'primeng/multiselect';
import { DadezPreset } from './preset';
import { germanTexts } from './german-texts';

/** The kit looks for them under no name of a control. */
const entriesOfTrees = {
  nodeToggleButton: { 'aria-hidden': 'true' },
  pcNodeCheckbox: ({ context }: { context: { node?: TreeNode } }) => ({ input: { 'aria-label': context.node?.label } }),
};

/** The field in which a comma was typed last, as it was before. */
let beforeComma: { target: EventTarget | null; value?: string; caret?: number | null } = { target: null };

/**
 * Numbers have a comma here. The kit would leave out a point, and many type one: 1.5 would become 15. Fields for whole
 * numbers refuse the comma, and then what follows it, too.
 */
function typeNumber(event: KeyboardEvent): void {
  makeRoom(event);
  const { value, selectionStart: caret } = event.target as HTMLInputElement;
  // A field that holds a comma takes them, though not a second one.
  const isRefused =
    beforeComma.target === event.target && beforeComma.value === value && beforeComma.caret === caret && !value.includes(',');
  if (/^\d$/.test(event.key) && isRefused) event.preventDefault();
  else beforeComma = /^[.,]$/.test(event.key) ? { target: event.target, value, caret } : { target: null };
  takePointAsComma(event);
}

/** Number fields: the one that has just got the focus, and the one that was clicked since the last key. */
let entered: EventTarget | null = null;
let clicked: EventTarget | null = null;

/** Whoever clicks into a field and types gives a new number. A further click places the cursor. */
function selectNumber({ target }: Event): void {
  const field = target as HTMLInputElement;
  if (entered === field && field.selectionStart === field.selectionEnd) field.select();
  [entered, clicked] = [null, field];
}

/** Beside 100% there is no room for a typed 5: the kit would make 100 of it again. So it takes the place of the number. */
function makeRoom({ key, target }: KeyboardEvent): void {
  const field = target as HTMLInputElement;
  const isFirst = clicked === field && /^\d$/.test(key);
  [entered, clicked] = [null, null];
  if (!isFirst) return;
  const { value, selectionStart, selectionEnd } = field;
  const typed = value.slice(0, selectionStart ?? 0) + key + value.slice(selectionEnd ?? 0);
  const most = parseFloat(field.getAttribute('aria-valuemax') ?? '');
  if (parseFloat(typed.replaceAll('.', '').replace(',', '.')) > most) field.select();
}

function takePointAsComma(event: KeyboardEvent): void {
  if (event.key !== '.' || event.code === 'NumpadDecimal') return;
  event.preventDefault();
  // The kit takes this key for whatever the language has there.
  event.target?.dispatchEvent(new KeyboardEvent('keypress', { code: 'NumpadDecimal', bubbles: true, cancelable: true }));
}

/**
 * The kit takes the focus from a button to the field beside it, and tablets bring up their keyboard for that, over half of the
 * screen. It comes when somebody touches the field itself.
 */
function keepKeyboardAway({ currentTarget, pointerType }: PointerEvent): void {
  const field = (currentTarget as Element).closest('.p-inputnumber, .p-datepicker')?.querySelector('input');
  if (!field || pointerType === 'mouse' || field.inputMode === 'none') return;
  const { inputMode } = field;
  field.inputMode = 'none';
  field.addEventListener('pointerdown', () => (field.inputMode = inputMode), { once: true });
}
const besideField = { onpointerdown: keepKeyboardAway };

/** Settings of the control kit; `KitTheme` applies them. */
export const kitConfig: PrimeNGConfigType = {
  theme: {
    preset: DadezPreset,
    options: {
      darkModeSelector: false,
      // The reset rules of styles.css first, then the kit; the application's own styles lie outside any layer.
      cssLayer: { name: 'dadez', order: 'reset, dadez' },
    },
  },
  translation: germanTexts,
  overlayAppendTo: 'body',
  // The kit leaves these buttons without a name unless every single screen gives them one.
  pt: {
    dialog: {
      pcCloseButton: { root: { 'aria-label': 'Schließen' } },
      pcMaximizeButton: { root: { 'aria-label': 'So groß wie der Bildschirm' } },
    },
    // The bar to drag says that it is one, and not the space around it.
    splitter: { panel: {}, gutter: { role: 'presentation' }, gutterHandle: { role: 'separator', 'aria-label': 'Breite ändern' } },
    // The field says all of it; this would be a second button within, with an English name.
    select: { dropdown: { 'aria-hidden': 'true' } },
    treeselect: { dropdown: { 'aria-hidden': 'true' } },
    splitbutton: { pcDropdown: { root: { 'aria-label': 'Weitere Möglichkeiten' } } },
    // The entries of a tree open with the arrow keys, and say themselves whether they are open.
    ...entriesOfTrees,
    inputnumber: {
      pcInputText: { root: { onkeydown: typeNumber, onfocus: ({ target }: Event) => (entered = target), onclick: selectNumber } },
      incrementButton: besideField,
      decrementButton: besideField,
    },
    datepicker: { dropdown: besideField },
    // What is chosen is read out by its names; the kit has "[object Object]" there.
    multiselect: { hiddenInput: ({ instance }: { instance: MultiSelect }) => ({ value: instance.label() }) },
    // Here and gone at once. A menu that fades in leaves the keys to what lies behind it, and one that fades out still takes
    // them: Enter would choose an entry.
    contextmenu: { motion: { disabled: true } },
    menu: { motion: { disabled: true } },
  },
};
