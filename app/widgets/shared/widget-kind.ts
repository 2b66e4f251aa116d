/*
 * Joins cells that hold widget content to the component that displays them: a dynamic import
 * fetches it, the content and container go in, and its speech requests go to the playback if there
 * is one.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { WidgetDisplayComponent } from './widget-display.component';

export const widgetKind: CellKind<WidgetDisplayComponent> = {
  isIn: ({ widgetContent }) => !!widgetContent,
  load: () => import('./widget-display.component').then((m) => m.WidgetDisplayComponent),
  inputs: ({ widgetContent }, _page, container) => ({ widget: widgetContent, container }),
  outputs: ({ playback }) => {
    const speaker = {}; // another one for each display
    return { ttsRequest: (request) => void playback()?.playTts([request], speaker) };
  },
};
