import { createHash, randomBytes, timingSafeEqual } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import pdfMake from 'pdfmake';
import type { Column, TableCell } from 'pdfmake/interfaces';
import { toBuffer } from 'qrcode';
import { endCardLogins } from './identity';
import type { Person } from './people';
import { Refusal } from '../store/refusal';
import type { Services } from '../server';
import type { Store } from '../store/store';

// It has the letters of all names that are written like ours.
const typeface = fileURLToPath(import.meta.resolve('pdfmake/fonts/Roboto/Roboto-Regular.ttf'));
pdfMake.setFonts({ Roboto: { normal: typeface } });
pdfMake.setLocalAccessPolicy((path) => path === typeface);
pdfMake.setUrlAccessPolicy(() => false);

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
export function issueCard({ store, pageAddress }: Pick<Services, 'store' | 'pageAddress'>, person: Person): string {
  // Points part the values in the link.
  if (person.username.includes('.'))
    throw new Refusal(400, `Der Benutzername „${person.username}“ enthält einen Punkt. Damit ist keine Karte möglich.`);
  const credentials = {
    userGuid: person.id,
    username: person.username,
    iv: randomBytes(12).toString('base64url'),
    key: randomBytes(24).toString('base64url'),
  };
  endCardLogins(store, person.id);
  cards(store).put({ id: person.id, hash: hashOf(credentials) });
  store.records<Person>('people').put({ ...person, hasQrLogin: true, cardVersion: person.cardVersion + 1 });
  return `${pageAddress}/qr-login#${Object.values(credentials).join('.')}`;
}

export function revokeCard(store: Store, person: Person): void {
  endCardLogins(store, person.id);
  cards(store).remove(person.id);
  store.records<Person>('people').put({ ...person, hasQrLogin: false });
}

/** The person whose valid card this is. */
export function cardOwner(store: Store, credentials: CardCredentials): Person | undefined {
  const card = cards(store).get(credentials.userGuid);
  const person = store.records<Person>('people').get(credentials.userGuid);
  const isValid = card && timingSafeEqual(Buffer.from(card.hash), Buffer.from(hashOf(credentials)));
  return isValid && person?.enabled ? person : undefined; // his user name may have been corrected since
}

export function qrPicture(link: string): Promise<Buffer> {
  return toBuffer(link, { width: 600, margin: 2 });
}

/** PDF points: eight cards on a page. */
const [cardWidth, cardHeight, cardMargin, codeSize] = [262, 156, 13, 130];
const nameWidth = cardWidth - codeSize - 3 * cardMargin;

/** Cards to print and cut out, each with its name beside the code. */
export async function cardDocument(cards: { label: string; link: string }[]): Promise<Buffer> {
  const contents = cards.map(async ({ label, link }): Promise<TableCell> => {
    const code: Column = { image: `data:image/png;base64,${(await qrPicture(link)).toString('base64')}`, width: codeSize };
    return { columns: [code, { text: label, fontSize: sizeOf(label), width: nameWidth }], columnGap: cardMargin, margin: cardMargin };
  });
  const cells = await Promise.all(contents);
  if (cells.length % 2 > 0) cells.push({ text: '', border: [true, false, false, false] });
  const body = cells.flatMap((cell, index) => (index % 2 === 0 ? [[cell, cells[index + 1]!]] : []));
  const layout = { paddingLeft: () => 0, paddingRight: () => 0, paddingTop: () => 0, paddingBottom: () => 0 };
  return pdfMake
    .createPdf({
      pageSize: 'A4',
      pageMargins: 35,
      content: { layout, table: { widths: [cardWidth, cardWidth], heights: cardHeight, dontBreakRows: true, body } },
    })
    .getBuffer();
}

/** PDF points: the longest word fits beside the code, and all of them above each other. */
function sizeOf(label: string): number {
  const longestWord = Math.max(...label.split(/[\s-]+/).map(({ length }) => length));
  return Math.min(16, (1.6 * nameWidth) / longestWord, Math.sqrt((1.2 * nameWidth * (cardHeight - 2 * cardMargin)) / label.length));
}
