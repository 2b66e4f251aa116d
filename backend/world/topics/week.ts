import type { ColorName } from '../colors';

/** What people know a weekday by. */
interface Weekday {
  name: string;
  /** As display times write it. */
  code: string;
  /** In German, many weekdays carry their picture in their name. */
  sign: string;
  color: ColorName;
}

/** What the kitchen cooks on it. */
interface Workday extends Weekday {
  dish: [name: string, picture: string];
  dessert: [name: string, picture: string];
}

export const workdays: Workday[] = [
  {
    name: 'Montag',
    code: 'MO',
    sign: 'crescent-moon',
    color: 'weather',
    dish: ['Spaghetti', 'spaghetti'],
    dessert: ['Äpfel', 'red-apple'],
  },
  { name: 'Dienstag', code: 'TU', sign: 'hammer', color: 'leisure', dish: ['Gemüsesuppe', 'pot-of-food'], dessert: ['Pudding', 'custard'] },
  {
    name: 'Mittwoch',
    code: 'WE',
    sign: 'bullseye',
    color: 'feelings',
    dish: ['Fisch mit Reis', 'fish'],
    dessert: ['Melone', 'watermelon'],
  },
  {
    name: 'Donnerstag',
    code: 'TH',
    sign: 'high-voltage',
    color: 'food',
    dish: ['Pfannkuchen', 'pancakes'],
    dessert: ['Kirschen', 'cherries'],
  },
  { name: 'Freitag', code: 'FR', sign: 'party-popper', color: 'hello', dish: ['Pizza', 'pizza'], dessert: ['Eis', 'soft-ice-cream'] },
];

/** Monday first. */
export const week: Weekday[] = [
  ...workdays,
  { name: 'Samstag', code: 'SA', sign: 'couch-and-lamp', color: 'work' },
  { name: 'Sonntag', code: 'SU', sign: 'sun', color: 'family' },
];
