/*
 * Lays the application's own values over the Aura preset; `definePreset` merges them in depth, so
 * a token that is not named here keeps Aura's value. Small functions turn two or three colours
 * into the group of tokens that a button or notice needs, and the tables built with them go into
 * the preset, some in two places. Most colours are references to CSS variables that the browser
 * resolves, so a new value of such a variable reaches the controls without a change here. What
 * tokens cannot express stands as plain rules in `css`. `kitConfig` in kit.ts hands the finished
 * preset to the kit.
 */
import { definePreset } from '@primeuix/themes';
import Aura from '@primeuix/themes/aura';

/** How a filled button of one colour looks; `text` stands on it. */
const filled = (colour: string, dark: string, text: string) => ({
  background: colour,
  hoverBackground: dark,
  activeBackground: dark,
  borderColor: colour,
  hoverBorderColor: dark,
  activeBorderColor: dark,
  color: text,
  hoverColor: text,
  activeColor: text,
  focusRing: { color: 'var(--focus)', shadow: 'none' },
});

/** How a button without a filling looks (text and outlined style). */
const plain = (tint: string, text: string) => ({
  hoverBackground: tint,
  activeBackground: tint,
  borderColor: text,
  color: text,
});

/**
 * One table for two styles: both `outlined` and `text` buttons take it below, so a change here
 * shows in both. `plain` uses the second colour for label and border alike, which is why
 * `secondary` and `warn` name the normal text colour and not orange, though their filled forms are
 * orange. `primary` and `info` are the same on purpose of their equal arguments. No focus ring is
 * set here, so Aura's stays for these two styles.
 */
const plainButtons = {
  primary: plain('var(--dadez-blue-tint)', 'var(--dadez-blue)'),
  secondary: plain('var(--surface-muted)', 'var(--text)'),
  success: plain('var(--success-tint)', 'var(--success-dark)'),
  info: plain('var(--dadez-blue-tint)', 'var(--dadez-blue)'),
  warn: plain('var(--dadez-orange-tint)', 'var(--text)'),
  danger: plain('var(--danger-tint)', 'var(--danger-dark)'),
};

/** How a toast or message of one severity looks. */
const notice = (tint: string, border: string, text = border) => ({
  background: tint,
  borderColor: border,
  color: text,
  detailColor: 'var(--text)',
  shadow: 'none',
  closeButton: { hoverBackground: 'rgb(0 0 0 / 8%)', focusRing: { color: 'var(--focus)', shadow: 'none' } },
});

/**
 * The keys are severities of messages, so the red one is called `error` here and `danger` among
 * the buttons. Without a third argument the text takes the colour of the border: `success` gets
 * `var(--success-dark)` for both, while `warn` has a dark orange border and normal text. Messages
 * take the table whole; toasts spread it beside their own `root`. Since the spread comes last
 * there, an entry named `root` in this table would replace the toast's `blur` setting.
 */
const notices = {
  info: notice('var(--dadez-blue-tint)', 'var(--dadez-blue-dark)'),
  success: notice('var(--success-tint)', 'var(--success-dark)'),
  warn: notice('var(--dadez-orange-tint)', 'var(--dadez-orange-dark)', 'var(--text)'),
  error: notice('var(--danger-tint)', 'var(--danger-dark)'),
};

/** `colour` lightened with white or darkened with black, by per cent. */
const mixed = (colour: string, other: 'white' | 'black', percent: number) => `color-mix(in srgb, ${colour}, ${other} ${percent}%)`;

/**
 * A reference and not a colour value: no script can calculate with it, so shades are left to the
 * browser. `mixed(blue, 'white', 80)` gives `color-mix(in srgb, var(--dadez-blue), white 80%)`, of
 * which 20% is still blue. The primary scale below goes this way from 80% white at 100 to 20% at
 * 400, and from 35% black at 700 to 75% at 950. Steps 50, 500 and 600 are variables of their own,
 * so they have to be kept in line with the mixed ones between them.
 */
const blue = 'var(--dadez-blue)';
/**
 * Serves the chart colour, the whole secondary scale and the filled buttons. `secondary` and
 * `warn` get the same three arguments there, so these two cannot be told apart by their colour
 * when filled.
 */
const orange = 'var(--dadez-orange)';
/**
 * The same eleven steps that the primary scale spells out. For the secondary scale each of them is
 * given the one orange: `{ 50: orange, 100: orange, … 950: orange }`. A lighter or darker step
 * therefore brings no other shade, and a filled secondary button needs its dark orange for
 * hovering named separately.
 */
const steps = [50, 100, 200, 300, 400, 500, 600, 700, 800, 900, 950];

/** The kit's controls in the application's look: every value leads back to a variable of styles.css. */
export const DadezPreset = definePreset(Aura, {
  primitive: {
    borderRadius: { xs: '2px', sm: '4px', md: 'var(--radius)', lg: 'var(--radius)', xl: 'var(--radius-tile)' },
    // Charts are drawn in the colours of the kit; where the application has one of that name, it is this.
    blue: { 500: blue },
    orange: { 500: orange },
    green: { 400: '#74c278', 500: 'var(--success)' },
    red: { 400: '#f77b72', 500: 'var(--danger)' },
    bluegray: { 500: '#90a4ae' },
  },
  semantic: {
    transitionDuration: '150ms',
    focusRing: { width: '3px', style: 'solid', color: 'var(--focus)', offset: '2px', shadow: 'none' },
    iconSize: '1.25rem',
    primary: {
      50: 'var(--dadez-blue-tint)',
      100: mixed(blue, 'white', 80),
      200: mixed(blue, 'white', 60),
      300: mixed(blue, 'white', 40),
      400: mixed(blue, 'white', 20),
      500: blue,
      600: 'var(--dadez-blue-dark)',
      700: mixed(blue, 'black', 35),
      800: mixed(blue, 'black', 50),
      900: mixed(blue, 'black', 65),
      950: mixed(blue, 'black', 75),
    },
    secondary: Object.fromEntries(steps.map((step) => [step, orange])),
    success: { 500: 'var(--success)' },
    danger: { 500: 'var(--danger)' },
    formField: {
      // With a line of 24 px and the border: 48 px.
      paddingX: '0.875rem',
      paddingY: 'calc(0.75rem - 1px)',
      focusRing: { width: '3px', style: 'solid', color: 'var(--focus)', offset: '1px', shadow: 'none' },
    },
    list: { padding: '0.5rem', option: { padding: '0.75rem' }, optionGroup: { padding: '0.75rem', fontWeight: '500' } },
    navigation: {
      list: { padding: '0.5rem' },
      item: { padding: '0.75rem', gap: '0.75rem' },
      submenuLabel: { padding: '0.75rem', fontWeight: '500' },
      submenuIcon: { size: '1rem' },
    },
    mask: { transitionDuration: '150ms' },
    overlay: {
      select: { shadow: 'var(--shadow)' },
      popover: { padding: '1rem', shadow: 'var(--shadow)' },
      modal: { padding: '1.5rem', shadow: 'var(--shadow)' },
      navigation: { shadow: 'var(--shadow)' },
    },
    colorScheme: {
      light: {
        surface: {
          0: 'var(--surface)',
          50: 'var(--surface-muted)',
          100: '#e9eef1',
          200: 'var(--line)',
          300: '#c3ccd3',
          400: 'var(--outline)',
          500: 'var(--text-muted)',
          600: '#43505a',
          700: '#323d46',
          800: '#242d34',
          900: 'var(--text)',
          950: '#0e1418',
        },
        highlight: {
          background: 'var(--dadez-blue-tint)',
          focusBackground: 'var(--dadez-blue-tint)',
          color: 'var(--text)',
          focusColor: 'var(--text)',
        },
        mask: { background: 'var(--mask)' },
        formField: {
          borderColor: 'var(--outline)',
          hoverBorderColor: 'var(--text)',
          invalidBorderColor: 'var(--danger-dark)',
          invalidPlaceholderColor: 'var(--danger-dark)',
          color: 'var(--text)',
          iconColor: 'var(--text-muted)',
          shadow: 'none',
        },
        text: {
          color: 'var(--text)',
          hoverColor: 'var(--text)',
          mutedColor: 'var(--text-muted)',
          hoverMutedColor: 'var(--text)',
        },
        content: { hoverBackground: 'var(--surface-muted)' },
      },
    },
  },
  components: {
    button: {
      root: {
        iconOnlyWidth: 'var(--target)',
        raisedShadow: '0 1px 3px rgb(12 28 40 / 30%)',
      },
      colorScheme: {
        light: {
          root: {
            primary: filled(blue, 'var(--dadez-blue-dark)', 'var(--text-on-blue)'),
            secondary: filled(orange, 'var(--dadez-orange-dark)', 'var(--text-on-colour)'),
            info: filled(blue, 'var(--dadez-blue-dark)', 'var(--text-on-blue)'),
            success: filled('var(--success)', mixed('var(--success)', 'black', 10), 'var(--text-on-colour)'),
            warn: filled(orange, 'var(--dadez-orange-dark)', 'var(--text-on-colour)'),
            danger: filled('var(--danger)', mixed('var(--danger)', 'black', 5), 'var(--text-on-colour)'),
          },
          outlined: plainButtons,
          text: plainButtons,
        },
      },
    },
    checkbox: { root: { width: '1.5rem', height: '1.5rem' }, icon: { size: '1rem' } },
    radiobutton: { root: { width: '1.5rem', height: '1.5rem' }, icon: { size: '0.875rem' } },
    slider: {
      track: { background: 'var(--outline)', size: '6px' },
      handle: { width: '28px', height: '28px', background: blue, hoverBackground: blue, content: { width: '20px', height: '20px' } },
    },
    toggleswitch: { colorScheme: { light: { root: { background: 'var(--outline)', hoverBackground: 'var(--text-muted)' } } } },
    colorpicker: { preview: { width: 'var(--target)', height: 'var(--target)' } },
    dialog: { title: { fontSize: 'var(--font-size-large)', fontWeight: '500' } },
    datatable: { columnTitle: { fontWeight: '500' } },
    tabs: { tabpanel: { padding: '0.5rem 1rem' } },
    tree: {
      root: { padding: '0', gap: '0', indent: '1.5rem' },
      node: { padding: '0 0.5rem' },
      nodeToggleButton: { size: 'var(--target)' },
    },
    message: { colorScheme: { light: notices } },
    toast: { colorScheme: { light: { root: { blur: '0' }, ...notices } } },
    tooltip: { root: { background: 'var(--text)', maxWidth: '20rem' } },
  },
  // Rules for what tokens cannot say, above all areas to touch that are larger than what is drawn.
  // Their numbers depend on the sizes above: a slider handle of 28 px with 10 px more on each side
  // gives 48 px, and a checkbox of 1.5rem, 24 px at the usual font size, needs 12 px on each side
  // for the same. Whoever changes one has to change the other. The dialog's header gives up the 6
  // px that its content gains, so the distance stays. A day's `::after` fills the cell only
  // because the day itself is `static` and the cell `relative`.
  css: () => `
    .p-button { min-height: var(--target); min-width: var(--target); }
    .p-slider-handle::after { position: absolute; inset: -10px; content: ''; }
    .p-toggleswitch-input { inset: -12px 0; height: var(--target); }
    .p-checkbox-input, .p-radiobutton-input { inset: -12px; width: var(--target); height: var(--target); }
    /* Room for the focus ring, which the scrolling content would cut off. */
    .p-dialog .p-dialog-header { padding-bottom: calc(1.5rem - 6px); }
    .p-dialog .p-dialog-content { padding-top: 6px; }
    .p-colorpicker .p-colorpicker-preview { border: 1px solid var(--outline); color: transparent; }
    /* The kit sees how high the palette is, and opens it upwards where there is no room below. */
    .p-overlay .p-colorpicker-panel { position: relative; }
    :is(.p-inputtext, .p-select, .p-multiselect):is([aria-invalid='true'], :has([aria-invalid='true'])) { border-color: var(--danger-dark); }
    /* The field around it has the ring. */
    .p-select .p-select-label { outline: none; }
    .p-selectbutton, .p-treeselect-label { flex-wrap: wrap; }
    /* One magnifying glass everywhere. */
    [data-p-icon='search'] { width: 24px; height: 24px; margin: -2px; background: url('./assets/icons/search.svg') center / contain no-repeat; }
    [data-p-icon='search'] * { display: none; }
    @media (forced-colors: active) { [data-p-icon='search'] { filter: var(--drawing); } }
    .p-contextmenu, .p-tieredmenu-mobile { max-height: 100dvh; overflow-y: auto; }
    /* All of a day's cell can be touched. */
    .p-datepicker-day-cell { position: relative; }
    .p-datepicker-day-cell > .p-datepicker-day { position: static; overflow: visible; }
    .p-datepicker-day::after { position: absolute; inset: 0; content: ''; }
    .p-toast { max-width: calc(100vw - 2 * var(--space-2)); }
    /* Icons are drawn black; on blue they have to be white like the text. */
    .p-button:where(:not(.p-button-text, .p-button-outlined, .p-button-link, .p-button-secondary, .p-button-success,
      .p-button-warn, .p-button-danger)) [class*='custom-icon-'] { filter: invert(1); }
    /* High contrast would paint on and off alike. */
    @media (forced-colors: active) {
      .p-toggleswitch-slider, .p-radiobutton-box, .p-checkbox-box, .p-colorpicker-preview { forced-color-adjust: none; }
    }
  `,
});
