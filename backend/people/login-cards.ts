import { createHash, randomBytes, timingSafeEqual } from 'node:crypto';
import { PDFDocument, StandardFonts } from 'pdf-lib';
import { toBuffer } from 'qrcode';
import type { Person } from './people';
import { Refusal } from '../store/refusal';
import type { Services } from '../server';
import type { Store } from '../store/store';

/** What opens the login is known to the card alone; here lies its hash. */
interface LoginCard {
  /** Of the person. */
  id: string;
  hash: string;
}

export interface CardCredentials {
  userGuid: string;
  username: string;
  iv: string;
  key: string;
}

const cards = (store: Store) => store.records<LoginCard>('login cards');
const hashOf = ({ iv, key }: CardCredentials) => createHash('sha256').update(`${iv}.${key}`).digest('hex');

/** Makes a person's only valid card; gives the link that stands on it. */
export function issueCard({ store, address }: Pick<Services, 'store' | 'address'>, person: Person): string {
  // Points part the values in the link.
  if (person.username.includes('.'))
    throw new Refusal(400, `Der Benutzername „${person.username}“ enthält einen Punkt. Damit ist keine Karte möglich.`);
  const credentials = {
    userGuid: person.id,
    username: person.username,
    iv: randomBytes(12).toString('base64url'),
    key: randomBytes(24).toString('base64url'),
  };
  cards(store).put({ id: person.id, hash: hashOf(credentials) });
  store.records<Person>('people').put({ ...person, hasQrLogin: true, cardVersion: person.cardVersion + 1 });
  return `${address}/qr-login#${Object.values(credentials).join('.')}`;
}

export function revokeCard(store: Store, person: Person): void {
  cards(store).remove(person.id);
  store.records<Person>('people').put({ ...person, hasQrLogin: false });
}

/** The person whose valid card this is. */
export function cardOwner(store: Store, credentials: CardCredentials): Person | undefined {
  const card = cards(store).get(credentials.userGuid);
  const person = store.records<Person>('people').get(credentials.userGuid);
  const isValid = card && timingSafeEqual(Buffer.from(card.hash), Buffer.from(hashOf(credentials)));
  return isValid && person?.enabled && person.username === credentials.username ? person : undefined;
}

export function qrPicture(link: string): Promise<Buffer> {
  return toBuffer(link, { width: 600, margin: 2 });
}

/** Cards to print and cut out, eight on a page. */
export async function cardDocument(cardList: { label: string; link: string }[]): Promise<Buffer> {
  const [width, height, margin] = [255, 170, 35];
  const document = await PDFDocument.create();
  const font = await document.embedFont(StandardFonts.Helvetica);
  const known = new Set(font.getCharacterSet());
  let page = document.addPage([595, 842]);
  for (const [index, { label, link }] of cardList.entries()) {
    if (index > 0 && index % 8 === 0) page = document.addPage([595, 842]);
    const x = margin + (index % 2) * (width + 15);
    const y = 842 - margin - height - Math.floor((index % 8) / 2) * (height + 15);
    const text = [...label].map((character) => (known.has(character.codePointAt(0) ?? 0) ? character : '?')).join('');
    page.drawRectangle({ x, y, width, height, borderWidth: 1 });
    page.drawImage(await document.embedPng(await qrPicture(link)), { x: x + 10, y: y + 30, width: 130, height: 130 });
    page.drawText(text, { x: x + 15, y: y + 12, size: 14, font, maxWidth: width - 30 });
  }
  return Buffer.from(await document.save());
}
