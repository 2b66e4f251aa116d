/*
 * Checks the label for each kind of rule, and for none.
 */
import { createDisplayTimeData } from '../../core/boards/display-time-rules';
import { DisplayTimeLabelPipe } from './display-time-label.pipe';

it.each([
  [undefined, 'Immer anzeigen'],
  [null, 'Immer anzeigen'],
  ['UNTIL:2025-03-05', 'Anzeige bis 05.03.2025'],
  ['AFTER:2025-03-05', 'Anzeige ab 05.03.2025'],
  ['BETWEEN:2025-03-05,2025-04-15', 'Anzeige von 05.03.2025 bis 15.04.2025'],
  ['BETWEEN:03-01,04-15', 'Anzeige jährlich zwischen 01.03. und 15.04.'],
  ['EVERY:MO,FR', 'Anzeige an jedem Montag, Freitag'],
])('says of %s: %s', (text, label) => {
  // Undefined goes to the pipe as it is, while null passes through createDisplayTimeData first;
  // both have to end in the same label.
  expect(new DisplayTimeLabelPipe().transform(text === undefined ? undefined : createDisplayTimeData(text))).toBe(label);
});
