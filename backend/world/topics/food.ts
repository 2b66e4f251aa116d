/*
 * Builds the food topic: a menu, a week plan, boards of things to ask for, and a recipe. The menu
 * and the plan both read the same workdays, so a changed dish shows up in each. The menu makes two
 * pages per workday, limited to that day by its code; the plan places tiles by row and column,
 * counted from 0, so the third day's dish is at [1, 2]. Column 5 holds the dishes without a day,
 * and a sixth workday would land on top of them. The boards share one helper that words the wish.
 */
import { pdf } from '../pictures';
import { leads, shows, speaks, type Tile } from '../tiles';
import { workdays } from './week';

/** Today's dishes, then the whole plan. */
const menu = shows(
  'Speiseplan',
  'pot-of-food',
  ...workdays.flatMap(({ code, dish, dessert }) => [
    { picture: dish[1], text: `Heute gibt es ${dish[0]}.`, displayTime: `EVERY:${code}` },
    { picture: dessert[1], text: `Zum Nachtisch gibt es ${dessert[0]}.`, displayTime: `EVERY:${code}` },
  ]),
  { picture: 'cooking', text: 'Heute ist frei. Was kochst du?', displayTime: 'EVERY:SA,SU' },
  { says: 'Das ist der Plan für die ganze Woche.', content: (store) => ({ pdfContents: [{ file: pdf(store, 'Speiseplan') }] }) },
);

/** A column for each day, in its colour; beside the board wait dishes that have no day yet. */
const weekPlan = leads('Wochenplan', 'calendar', {
  color: 'weekdays',
  columns: 5,
  rows: 3,
  editingColumns: 1,
  isReadByColumn: true,
  tiles: [
    ...workdays.flatMap(({ name, sign, dish, dessert }, column): Tile[] => [
      { ...speaks(name, sign), place: [0, column] },
      { ...speaks(...dish, `Am ${name} gibt es ${dish[0]}.`), place: [1, column] },
      { ...speaks(...dessert, `Zum Nachtisch gibt es ${dessert[0]}.`), place: [2, column] },
    ]),
    { ...speaks('Hähnchen', 'poultry-leg'), place: [0, 5] },
    { ...speaks('Kartoffeln', 'potato'), place: [1, 5] },
    { ...speaks('Obstsalat', 'strawberry'), place: [2, 5] },
  ],
});

/**
 * The tile keeps the short name, and only the sentence uses the third argument, which must fit
 * after "Ich möchte". So "Saft" gives "Ich möchte Saft.", while "Tee" passes "einen Tee" to get
 * its article.
 */
const want = (name: string, picture: string, wanted = name) => speaks(name, picture, `Ich möchte ${wanted}.`);

/**
 * Extras such as ice, milk or honey pass a phrase with "dazu", so they are asked for as an
 * addition to a drink. The warning in the inner board is no wish and therefore bypasses the
 * helper.
 */
const drinks = leads('Getränke', 'cup-with-straw', {
  tiles: [
    want('Wasser', 'droplet'),
    want('Saft', 'beverage-box'),
    want('Milch', 'glass-of-milk'),
    want('Limonade', 'tropical-drink', 'eine Limonade'),
    want('Eiswürfel', 'ice', 'Eiswürfel dazu'),
    leads('Heiße Getränke', 'hot-beverage', {
      tiles: [
        want('Tee', 'teapot', 'einen Tee'),
        want('Kaffee', 'hot-beverage', 'einen Kaffee'),
        want('Kakao', 'chocolate-bar', 'einen Kakao'),
        want('Mit Milch', 'glass-of-milk', 'Milch dazu'),
        want('Mit Honig', 'honey-pot', 'Honig dazu'),
        speaks('Zu heiß!', 'hot-face', 'Vorsicht, das ist noch zu heiß!'),
      ],
    }),
  ],
});

/**
 * Things that are counted pass their article, or a measure as with the slice of bread; cheese and
 * honey go without and fall back to the tile's name.
 */
const breakfast = leads('Frühstück', 'croissant', {
  columns: 4,
  tiles: [
    want('Brot', 'bread', 'eine Scheibe Brot'),
    want('Brötchen', 'bagel', 'ein Brötchen'),
    want('Butter', 'butter', 'Butter'),
    want('Käse', 'cheese-wedge'),
    want('Ei', 'egg', 'ein Ei'),
    want('Banane', 'banana', 'eine Banane'),
    want('Honig', 'honey-pot'),
    want('Müsli', 'bowl-with-spoon', 'ein Müsli'),
  ],
});

/**
 * The twelve tiles fill three rows of four. Plurals such as grapes need no article and leave the
 * third argument out.
 */
const fruit = leads('Obst und Gemüse', 'red-apple', {
  columns: 4,
  tiles: [
    want('Apfel', 'red-apple', 'einen Apfel'),
    want('Banane', 'banana', 'eine Banane'),
    want('Birne', 'pear', 'eine Birne'),
    want('Trauben', 'grapes'),
    want('Erdbeeren', 'strawberry'),
    want('Mandarine', 'tangerine', 'eine Mandarine'),
    want('Möhre', 'carrot', 'eine Möhre'),
    want('Gurke', 'cucumber'),
    want('Tomate', 'tomato', 'eine Tomate'),
    want('Paprika', 'bell-pepper'),
    want('Mais', 'ear-of-corn'),
    want('Salat', 'green-salad'),
  ],
});

/**
 * The last tile offers a piece to someone else, so it speaks a whole question of its own.
 */
const sweets = leads('Süßes', 'shortcake', {
  tiles: [
    want('Kuchen', 'shortcake', 'ein Stück Kuchen'),
    want('Eis', 'soft-ice-cream', 'ein Eis'),
    want('Schokolade', 'chocolate-bar'),
    want('Keks', 'cookie', 'einen Keks'),
    want('Bonbon', 'candy', 'ein Bonbon'),
    speaks('Ein Stück für dich', 'wrapped-gift', 'Möchtest du auch ein Stück?'),
  ],
});

/**
 * An area lists column start, column end, row start and row end as grid lines, with the end line
 * excluded: [2, 3, 1, 2] is the right column of the upper row. The first part speaks the whole
 * shopping list in one sentence, and the other three set their speech to null so that no
 * ingredient is heard twice. A changed amount must be edited both in its part and in that
 * sentence.
 */
const recipe = shows(
  'Pfannkuchen backen',
  'pancakes',
  {
    columns: '1fr 1fr',
    rows: '1fr 1fr',
    parts: [
      {
        area: [1, 2, 1, 2],
        picture: 'egg',
        text: '3 Eier',
        says: 'Das brauchst du: 3 Eier, einen halben Liter Milch, 250 Gramm Mehl und ein wenig Salz.',
      },
      { area: [2, 3, 1, 2], picture: 'glass-of-milk', text: '½ Liter Milch', says: null },
      { area: [1, 2, 2, 3], picture: 'sheaf-of-rice', text: '250 Gramm Mehl', says: null },
      { area: [2, 3, 2, 3], picture: 'salt', text: 'ein wenig Salz', says: null },
    ],
  },
  { picture: 'bowl-with-spoon', text: 'Alles in eine Schüssel geben und rühren.' },
  { picture: 'butter', text: 'Herd anmachen. Butter in die Pfanne geben.' },
  { picture: 'cooking', text: 'Den Teig in die Pfanne gießen. Vorsicht, heiß!' },
  { picture: 'clockwise-vertical-arrows', text: 'Nach 2 Minuten umdrehen.' },
  { picture: 'pancakes', text: 'Herd ausmachen! Guten Appetit!' },
);

/**
 * Fifteen tiles fill three rows of five. The boards and page tiles listed by name are constants
 * from above and must be declared before this call runs.
 */
export const food = leads('Essen und Trinken', 'fork-and-knife-with-plate', {
  color: 'food',
  columns: 5,
  tiles: [
    menu,
    speaks('Ich habe Durst', 'glass-of-milk'),
    speaks('Ich habe Hunger', 'hamburger'),
    weekPlan,
    drinks,
    breakfast,
    fruit,
    sweets,
    recipe,
    speaks('Das schmeckt mir', 'face-savoring-food'),
    speaks('Das mag ich nicht', 'confounded-face'),
    speaks('Noch mehr, bitte', 'raising-hands'),
    speaks('Bitte klein schneiden', 'kitchen-knife', 'Kannst du mir das bitte klein schneiden?'),
    speaks('Salz, bitte', 'salt'),
    speaks('Ich bin satt', 'relieved-face'),
  ],
});
