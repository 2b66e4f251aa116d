import type { MainKind } from '../content-kind';

export const listKind: MainKind<'ListContent'> = {
  name: 'Liste',
  icon: 'list_check',
  needsWholePage: true,
  previewIcon: () => 'list_check',
  write: (request, { content }) => (request.listContents ??= []).push(content),
};
