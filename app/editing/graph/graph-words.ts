/*
 * Holds the German texts for people who edit a graph: a hint to be shown beside it, and the
 * messages that `GraphComponent` hands to the kit for screen readers. Both contain `keys`, so a
 * change to the keyboard help reaches readers and listeners alike.
 */
import type { IFA11yMessages } from '@foblex/flow';

/**
 * The last sentence speaks of connections only, as `removeEdges` in `GraphComponent` deletes edges
 * and leaves boxes alone.
 */
const keys =
  'Pfeiltasten führen von Kasten zu Kasten, mit Steuerung über die Verbindungen. Leertaste nimmt einen Kasten auf und legt ihn ab. ' +
  'C beginnt eine Verbindung, Eingabe schließt sie ab, Escape bricht ab. Entfernen löscht eine Verbindung.';

/** What stands beside a graph for those who edit it. Its first sentence says how a line is drawn there. */
export function graphHint(howToDraw: string): string {
  // `howToDraw` has to be a whole sentence with its full stop and has to name the line, because
  // „sie“ in the next sentence refers back to it.
  return (
    `${howToDraw} Um sie zu löschen, wählen Sie sie, und ziehen Sie ihre Pfeilspitze ins Leere. Verdeckt ein Kasten eine Linie, ` +
    `schieben Sie ihn beiseite. Ein Rechtsklick oder ein ruhender Finger öffnet das Menü eines Kastens oder einer Linie.\n\n` +
    `Mit der Tastatur: ${keys}`
  );
}

/** What screen readers say while somebody edits a graph with the keyboard. */
export const graphWords: IFA11yMessages = {
  flow: 'Diagramm',
  node: 'Kasten',
  group: 'Gruppe',
  connection: 'Verbindung',
  instructions: keys,
  connectionLabel: () => 'Verbindung',
  nodeFocused: (label, index, total) => `${label}, ${index} von ${total}`,
  connectionFocused: (label) => label,
  allSelected: (count) => `${count} ausgewählt`,
  selectionCleared: 'Nichts ausgewählt',
  itemsCount: (count) => `${count} Kästen`,
  grabbed: (label) => `${label} aufgenommen`,
  moved: () => '',
  dropped: (label) => `${label} abgelegt`,
  moveCancelled: (label) => `${label} steht wieder an seinem Platz`,
  connectStarted: (label) => `Verbindung von ${label}. Pfeiltasten wählen das Ziel.`,
  connectTarget: (label, index, total) => `${label}, ${index} von ${total}`,
  connected: (source, target) => `${source} führt zu ${target}`,
  connectCancelled: 'Abgebrochen',
  connectUnavailable: 'Hier gibt es nichts zu verbinden',
  connectRequiresSingleNode: 'Wählen Sie zuerst einen Kasten',
  deleteRequested: () => '',
  // The number is spoken as it comes, neither scaled nor rounded: 150 gives „150 Prozent“.
  zoom: (percent) => `${percent} Prozent`,
};
