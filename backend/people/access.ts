import type { FastifyRequest } from 'fastify';
import { Refusal } from '../store/refusal';

export type RoleName = 'Administrator' | 'Koordinator' | 'Bearbeiter' | 'Betrachter' | 'Bildungsbegleitung';

/** Who asks: taken from the access token, or the terminal's viewer. */
export interface Asker {
  id: string;
  name: string;
  roles: RoleName[];
  groups: string[];
}

declare module 'fastify' {
  interface FastifyRequest {
    /** Absent only where the table below admits everybody. */
    asker: Asker;
  }
}

const everybody = 'everybody';
const signedIn = 'signedIn';
const staff: RoleName[] = ['Bearbeiter', 'Bildungsbegleitung', 'Koordinator', 'Administrator'];
const carers: RoleName[] = ['Bildungsbegleitung', 'Koordinator', 'Administrator'];
const managers: RoleName[] = ['Koordinator', 'Administrator'];

/**
 * Who may do what; the first line that fits decides. Methods, path below the service, admitted.
 * Finer rights, such as who may change which board, follow from rules: see `rights.ts` and `../routes/rights.ts`.
 */
const table: [methods: string, path: RegExp, admitted: typeof everybody | typeof signedIn | RoleName[]][] = [
  ['POST', /^core\/login$/, everybody],
  ['GET', /^core\/systemvariables\/(imprint|privacy)$/, everybody],
  ['*', /^proxy\//, everybody],
  // The browser asks for scripts and pictures without a token.
  ['GET', /^h5p\/(runtime|libraries|editor)\//, everybody],

  // What others answered and learned is for those who look after them.
  ['DELETE', /^core\/survey-answers\b/, staff],
  ['GET', /^core\/learningpath\/progress\/(participants|units\/counts)$/, staff],

  // What participants and viewers do: their own things, and answering.
  ['*', /^core\/(user\/me|favorites|tts\/limit|stt|convert|panel-logs|page-interactions|survey-answers)\b/, signedIn],
  ['*', /^core\/([a-z\d-]+\/guesses|learningpath\/progress\/(page|session)|dadez-list\/entries)\b/, signedIn],
  ['*', /^h5p\/(contentUserData|finishedData)\b/, signedIn],
  ['POST', /^core\/(statistics\/clicks|files\/zips)\b/, signedIn],

  ['*', /^core\/text-to-speech\/word-replacements\b/, ['Koordinator']],
  ['*', /^core\/(storage-statistics|files\/(unused|usages))\b/, managers],
  ['*', /^core\/recycle-bin$/, managers],
  // Whose sounds they are isn't asked; no board is built with it.
  ['DELETE', /^core\/contents\/audios\b/, managers],
  ['*', /^core\/panel-marketplace\b/, staff],
  // Packed panels hold all there is, also what isn't released.
  ['GET', /^core\/panels\/:id\/data$/, staff],
  ['GET', /^ai\/settings\/available$/, signedIn],
  ['*', /^ai\/settings\b/, managers],

  ['GET', /^h5p\/:id\/edit$/, staff],
  ['GET', /^core\/admin\//, staff],
  ['*', /^core\/admin\/(students|student-groups|users\/:id\/(password|qr-login|remove|accessibility-config))\b/, carers],
  // Who looks after whom: all that they change there.
  ['PUT', /^core\/admin\/users\/:id$/, carers],
  ['*', /^core\/admin\//, managers],
  // Whose rights are which is nobody else's business; the own ones are at user/me/rules.
  ['*', /^core\/policies\b/, managers],
  ['GET', /^core\//, signedIn],
  ['*', /^core\/(systemvariables|certification-templates)\b/, managers],
  // Where a path lies on a board is for those who build boards.
  ['*', /^core\/(student-grid-template\b|learningpath\/(?!learning-path-allocation))/, carers],
  ['*', /^core\//, staff],

  ['GET', /^admin\/devices\/count$/, signedIn],
  ['*', /^admin\//, managers],

  ['GET', /./, signedIn],
  ['*', /./, staff],
];

/** Refuses with 401 who should log in first, and with 403 whose role isn't admitted. */
export function checkAccess(request: FastifyRequest, asker: Asker | undefined): void {
  // The route's own pattern, not the address: whatever an address spells in disguise, it can't pass by.
  const path = request.routeOptions.url?.replace(/^\/(terminal\/)?/, '') ?? '';
  const method = request.method === 'HEAD' ? 'GET' : request.method;
  const line = table.find(([methods, pattern]) => (methods === '*' || methods === method) && pattern.test(path));
  const admitted = line?.[2] ?? staff;
  if (admitted === everybody) return;
  if (!asker) throw new Refusal(401, 'Bitte melden Sie sich an.');
  if (admitted !== signedIn && !asker.roles.some((role) => admitted.includes(role)))
    throw new Refusal(403, 'Dafür reichen Ihre Rechte nicht aus.');
}

export function isManager({ roles }: Asker): boolean {
  return roles.some((role) => managers.includes(role));
}

/** Whoever looks after participants. */
export function isCarer({ roles }: Asker): boolean {
  return roles.some((role) => carers.includes(role));
}

export function isStaff({ roles }: Asker): boolean {
  return roles.some((role) => staff.includes(role));
}

/** Whoever changes only what a rule entrusts to him: see `rights.ts`. */
export function isRestricted({ groups }: Asker): boolean {
  return groups.includes('Restriktierter Bearbeiter');
}
