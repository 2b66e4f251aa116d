/*
 * Builds the health topic: a board for saying what hurts and how much, a guide to brushing teeth,
 * and spoken lines for being ill. The pill plan is exported by itself and is not among the topic's
 * tiles. Its first part speaks the plan for the entire day, and the other two set their speech to
 * null so that nothing is repeated.
 */
import { leads, shows, speaks, type Tile } from '../tiles';

/**
 * The caller passes subject and verb because the possessive changes with the noun: "Meine Brust
 * tut" becomes "Meine Brust tut weh." A full stop in the argument would end up in the middle of
 * the sentence.
 */
const hurts = (name: string, picture: string, says: string) => speaks(name, picture, `${says} weh.`);

/**
 * The help topic links here by name, so a renamed board needs the same change there. In the inner
 * scale the colour is written after the spread, which lets each answer have its own, from none to
 * very strong.
 */
const pain = leads('Mir tut etwas weh', 'face-with-head-bandage', {
  columns: 4,
  tiles: [
    hurts('Kopf', 'exploding-head', 'Mein Kopf tut'),
    hurts('Auge', 'eye', 'Mein Auge tut'),
    hurts('Ohr', 'ear', 'Mein Ohr tut'),
    hurts('Zahn', 'tooth', 'Mein Zahn tut'),
    hurts('Hals', 'scarf', 'Mein Hals tut'),
    hurts('Brust', 'lungs', 'Meine Brust tut'),
    hurts('Bauch', 'nauseated-face', 'Mein Bauch tut'),
    hurts('Arm', 'flexed-biceps', 'Mein Arm tut'),
    hurts('Hand', 'raised-hand', 'Meine Hand tut'),
    hurts('Bein', 'leg', 'Mein Bein tut'),
    hurts('Fuß', 'foot', 'Mein Fuß tut'),
    leads('Wie sehr?', 'thermometer', {
      tiles: [
        { ...speaks('Gar nicht', 'smiling-face-with-smiling-eyes', 'Es tut gar nicht mehr weh.'), color: 'leisure' },
        { ...speaks('Ein wenig', 'slightly-smiling-face', 'Es tut ein wenig weh.'), color: 'ways' },
        { ...speaks('Mittel', 'neutral-face', 'Es tut weh.'), color: 'feelings' },
        { ...speaks('Stark', 'frowning-face', 'Es tut stark weh.'), color: 'food' },
        { ...speaks('Sehr stark', 'loudly-crying-face', 'Es tut sehr stark weh. Bitte hilf mir!'), color: 'help' },
        { ...speaks('Ich weiß nicht', 'woozy-face', 'Ich weiß nicht, wie sehr es weh tut.'), color: 'plain' },
      ],
    }),
  ],
});

/**
 * The two minutes are only told in the text; no page here sets an interval.
 */
const brushingTeeth = shows(
  'Zähne putzen',
  'toothbrush',
  { picture: 'toothbrush', text: 'Nimm die Zahnbürste und etwas Zahnpasta.' },
  { picture: 'tooth', text: 'Putze alle Zähne: außen, innen und oben drauf.' },
  { picture: 'timer-clock', text: 'Das dauert zwei Minuten.' },
  { picture: 'droplet', text: 'Spüle den Mund mit Wasser aus.' },
  { picture: 'sparkles', text: 'Fertig! Deine Zähne sind sauber.' },
);

/** For whoever takes them: each has a plan of his own. */
export const pills: Tile = shows('Meine Tabletten', 'pill', {
  columns: '1fr 1fr 1fr',
  parts: [
    { picture: 'sunrise', text: 'Morgens: eine', says: 'Morgens eine Tablette, mittags keine und abends eine.' },
    { area: [2, 3, 1, 2], picture: 'sun', text: 'Mittags: keine', says: null },
    { area: [3, 4, 1, 2], picture: 'crescent-moon', text: 'Abends: eine', says: null },
  ],
});

/**
 * Washing hands is not explained here: the tile links by names to a page under "Arbeit", so the
 * path must match the names used there.
 */
export const health = leads('Gesundheit', 'red-heart', {
  color: 'health',
  columns: 4,
  tiles: [
    pain,
    speaks('Ich habe Fieber', 'face-with-thermometer'),
    speaks('Ich bin erkältet', 'sneezing-face'),
    speaks('Mir ist schlecht', 'face-vomiting'),
    speaks('Ich brauche ein Pflaster', 'adhesive-bandage'),
    speaks('Ich brauche meine Tabletten', 'pill'),
    { name: 'Hände waschen', picture: 'soap', linksTo: ['Arbeit', 'Hände waschen'] },
    brushingTeeth,
  ],
});
