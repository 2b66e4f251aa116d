import type { MainKind } from '../content-kind';

export const widgetKind: MainKind<'WidgetContent'> = {
  name: 'Widget',
  icon: 'widgets',
  write: (request, { content }) => (request.widgetContent = content),
};
