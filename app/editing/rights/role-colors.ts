import type { SubjectRow } from '../../core/session/rights/rights-table-row';

const COLOR_RED = '#dc3545';
const COLOR_ORANGE = '#ee751a';
const COLOR_PURPLE = '#9B0EDC';
const COLOR_BLUE = '#0f70b7';

export const roleColors: Record<string, string> = {
  Koordinator: COLOR_RED,
  Bearbeiter: COLOR_ORANGE,
  Bildungsbegleiter: COLOR_ORANGE,
  'Restriktierter Bearbeiter': COLOR_PURPLE,
  Betrachter: COLOR_BLUE,
};

/** Of somebody's name: tells who may change much. Those who only look have none, nor have groups. */
export function getColorForUser({ roles }: SubjectRow): string | undefined {
  const names = ['Koordinator', 'Bearbeiter', 'Bildungsbegleiter', 'Restriktierter Bearbeiter'];
  const role = names.find((name) => roles.some((own) => own.name === name));
  return role && roleColors[role];
}
