/*
 * Turns the actions that a participant has reached in learning paths into mails and requests, and
 * keeps these in the store. carryOutActions asks LearningProgress what has been reached, contentOf
 * builds the mail or request, and the helpers below it find recipients, describe conditions and
 * fill certificates. Two kinds of records work together: one holds what was sent, the other
 * remembers by person and event what is done, so that calling it again adds nothing.
 */
import { readFileSync } from 'node:fs';
import { LearningConditionComparators, learningConditions } from '../../app/model/learning-paths/learning-condition-types';
import type { LearningActionRecord, LearningConditionRecord } from '../../app/model/mappers/records/learning-path.record';
import type { CertificationTemplateRecord } from '../../app/model/mappers/records/template.record';
import { filePath } from '../media/files';
import { fullName, type Person } from '../people/people';
import type { Store } from '../store/store';
import { fillDocument } from './certificates';
import { LearningProgress, type ReachedAction } from './learning-progress';

interface SentMail {
  recipients: string[];
  subject: string;
  text: string;
  /** Bytes as base64. */
  attachment?: { name: string; bytes: string };
}

interface SentRequest {
  url: string;
  headers: { key: string; value: string }[];
  body: string;
}

/** What learning paths would send to others. Nothing leaves this machine: it is only kept, to be looked at. */
export interface Sent {
  id: number;
  sentAt: string;
  mail?: SentMail;
  request?: SentRequest;
}

/** Carries out, once, what a participant has set off by what he has done so far. Staff only look at the contents. */
export function carryOutActions(store: Store, personId: string): void {
  const person = store.records<Person>('people').get(personId);
  if (person?.kind !== 'student') return;
  const sent = store.records<Sent>('sent');
  const done = store.records<{ id: string }>('learning actions done');
  for (const reached of new LearningProgress(store).reachedActions(personId)) {
    // Person and event together make the key: the same event can still be set off by another
    // participant, and two events with the same action count separately.
    const id = `${personId} ${reached.event.id}`;
    // Content that is undefined leaves no mark as done, so the action is tried again at the next
    // call. Only what is really kept gets marked.
    const content = done.get(id) ? undefined : contentOf(store, reached, person);
    if (!content) continue;
    done.put({ id });
    sent.put({ id: sent.nextId(), sentAt: new Date().toISOString(), ...content });
  }
}

/** Nothing as long as nobody would get it: the participant's companion may still come. */
function contentOf(store: Store, { action, path, unit, event }: ReachedAction, person: Person): Pick<Sent, 'mail' | 'request'> | undefined {
  const { certificateData, httpRequestData, mailData } = action;
  const about = `${fullName(person)}: ${path.name}`;
  // A request needs no recipients, so it is decided before the addresses are looked at.
  if (httpRequestData) {
    const places = {
      studentId: person.id,
      firstName: person.firstName,
      lastName: person.lastName,
      learningPath: path.name,
      unit: unit.name,
    };
    return { request: { ...httpRequestData, body: fillBody(httpRequestData.bodyTemplate, places) } };
  }
  // Certificates and plain mails share this way; if an action had both, the addresses of the
  // certificate would count.
  const recipients = recipientsOf(store, (certificateData ?? mailData)?.mailAdresses ?? [], person);
  if (!recipients.length) return undefined;
  const text = `${fullName(person)}, „${unit.name}“ im Lernpfad „${path.name}“: ${event.conditions.map(describe).join(', ')}`;
  const mail = { recipients, subject: about, text };
  return { mail: { ...mail, attachment: certificateData ? certificateOf(store, certificateData, path.units, person) : undefined } };
}

/** In the words by which staff have chosen it. */
function describe({ conditionType, comparator, percentage }: LearningConditionRecord): string {
  // Conditions of the yes-or-no kind have no number, so their description says it all. Others add
  // sign, percentage and suffix, for example "gesehen >= 100%".
  const { description, conditionValueSuffix, ...type } = learningConditions[conditionType];
  if ('isYesOrNo' in type) return description;
  const sign = LearningConditionComparators.all.find(({ value }) => value === comparator)?.description;
  return `${description} ${sign} ${percentage}${conditionValueSuffix}`;
}

function certificateOf(
  store: Store,
  { templateId, unitIds }: NonNullable<LearningActionRecord['certificateData']>,
  units: ReachedAction['path']['units'],
  person: Person,
): SentMail['attachment'] {
  // Without its template the mail still goes out, only with no attachment.
  const template = store.records<CertificationTemplateRecord>('certification templates').get(templateId);
  if (!template) return undefined;
  const covered = units.filter(({ id }) => unitIds.includes(id));
  const progress = new LearningProgress(store);
  // Units never seen give an empty list, which flatMap drops. The earliest of the remaining times
  // becomes the start; if none remains, today stands in, as Math.min of nothing would be Infinity
  // and no valid date.
  const starts = covered.flatMap((unit) => progress.firstSeenAt(person.id, unit)?.getTime() ?? []);
  const places = {
    fullName: fullName(person),
    firstName: person.firstName,
    lastName: person.lastName,
    ...dayTexts('from', starts.length ? new Date(Math.min(...starts)) : new Date()),
    ...dayTexts('to', new Date()),
    year: dayText(new Date(), { year: 'numeric' }),
    currentDate: dayText(new Date(), { day: '2-digit', month: '2-digit', year: 'numeric' }),
  };
  // The protocol is a list, so a paragraph with its place is repeated for each covered unit, in
  // the order of the path.
  const document = fillDocument(readFileSync(filePath(store, template.fileGuid)), places, { protocol: covered.map(({ name }) => name) });
  return { name: `${template.name}.docx`, bytes: Buffer.from(document).toString('base64') };
}

/** The same places as in certificates that staff make of protocols. */
function dayTexts(name: 'from' | 'to', date: Date): Record<string, string> {
  // Each date fills three places: for "from" these are from as the full date, fromD as the day and
  // fromMf as the month in words, such as März.
  return {
    [name]: dayText(date, { day: '2-digit', month: '2-digit', year: 'numeric' }),
    [`${name}D`]: dayText(date, { day: '2-digit' }),
    [`${name}Mf`]: dayText(date, { month: 'long' }),
  };
}

function dayText(date: Date, parts: Intl.DateTimeFormatOptions): string {
  // The zone is fixed, so the day doesn't depend on the server's clock settings: 23:30 UTC is
  // already the next day in Berlin.
  return date.toLocaleDateString('de-DE', { timeZone: 'Europe/Berlin', ...parts });
}

/** The addresses for which the placeholders stand; people without one get nothing. */
function recipientsOf(store: Store, mailAdresses: readonly string[], { id, eMail }: Person): string[] {
  // A function, so that people are searched only if %teacher% occurs. Disabled companions are left
  // out.
  const companions = () =>
    store
      .records<Person>('people')
      .all()
      .filter(({ assignedStudentIds, enabled }) => enabled && assignedStudentIds.includes(id));
  // One placeholder can become no address, one or several; flatMap flattens them. Other entries
  // are taken as they are, and duplicates stay.
  return mailAdresses.flatMap((address) => {
    if (address === '%student%') return eMail ?? [];
    return address === '%teacher%' ? companions().flatMap((companion) => companion.eMail ?? []) : address;
  });
}

/** Values stand within texts of JSON. */
function fillBody(template: string, places: Record<string, string>): string {
  // JSON.stringify escapes the value, and slice takes off the outer quotes, as the template brings
  // its own: Küche "Nord" becomes Küche \"Nord\". Unknown placeholders stay as written.
  return template.replace(/\{\{(\w+)\}\}/g, (place, name: string) => (name in places ? JSON.stringify(places[name]).slice(1, -1) : place));
}
