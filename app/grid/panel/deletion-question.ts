import type { AffectedUsers } from '../../core/boards/panel.service';

/** Names those who would miss the panel, so that nobody deletes it by mistake. */
export function deletionQuestion({ users, dadezLinkedPanelRoutes }: AffectedUsers): string {
  const people = users.map(({ firstName, lastName }) => `${firstName} ${lastName}`);
  const routes = dadezLinkedPanelRoutes.map(([first, second]) => `${first} >> ${second}`);
  return [
    'Soll diese Taste wirklich gelöscht werden?',
    ...numbered('Die Taste ist auf den Ebenen folgener Nutzer verlinkt:', people),
    ...numbered('Die Taste ist auf den Ebenen verlinkt:', routes),
  ].join('\n');
}

function numbered(heading: string, lines: string[]): string[] {
  return lines.length ? [heading, ...lines.map((line, index) => `${index + 1}. ${line}`)] : [];
}
