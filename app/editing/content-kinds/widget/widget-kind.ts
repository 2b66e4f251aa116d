/*
 * Describes the widget to the editor; a request holds a single one.
 */
import type { MainKind } from '../content-kind';

export const widgetKind: MainKind<'WidgetContent'> = {
  name: 'Widget',
  icon: 'widgets',
  read: (request) => [request.widgetContent],
  write: (request, { content }) => (request.widgetContent = content),
};
