/*
 * Builds the help topic, a board of urgent phrases. Besides tiles that speak, it has one that
 * links to the pain board and two that carry out a navigation action.
 */
import { leads, speaks, type Tile } from '../tiles';

const back: Tile = { name: 'Zurück', picture: 'left-arrow', action: 'NAVIGATE_BACK', color: 'plain' };
const home: Tile = { name: 'Zum Anfang', picture: 'house', action: 'NAVIGATE_HOME', color: 'plain' };

/**
 * The link's path repeats the names of the health topic and its pain board, and must follow if
 * either is renamed.
 */
export const help = leads('Hilfe', 'sos-button', {
  color: 'help',
  columns: 4,
  tiles: [
    speaks('Bitte hilf mir', 'raising-hands', 'Bitte hilf mir!'),
    { name: 'Mir tut etwas weh', picture: 'face-with-head-bandage', linksTo: ['Gesundheit', 'Mir tut etwas weh'] },
    speaks('Ich muss zur Toilette', 'toilet'),
    speaks('Stopp!', 'stop-sign', 'Stopp! Das will ich nicht.'),
    speaks('Ich verstehe das nicht', 'thinking-face', 'Das verstehe ich nicht. Bitte erkläre es noch einmal.'),
    speaks('Bitte langsam', 'turtle', 'Bitte sprich langsam.'),
    speaks('Es ist zu laut', 'hear-no-evil-monkey', 'Es ist mir zu laut.'),
    speaks('Bitte ruf jemanden an', 'telephone-receiver'),
    speaks('Ja', 'thumbs-up'),
    speaks('Nein', 'thumbs-down'),
    back,
    home,
  ],
});
