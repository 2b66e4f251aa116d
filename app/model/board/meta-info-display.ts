import type { Meta } from './meta';
import type { PersonName } from './person-name';

/** The texts by which information panels tell who made and changed an object, and when. */
export class MetaInfoDisplay {
  readonly creatorName: string;
  readonly editorName: string;
  readonly createdAt: string;
  readonly lastEditetAt: string;

  constructor(meta: Meta | undefined) {
    this.creatorName = displayName(meta?.createInformation?.creator);
    this.editorName = displayName(meta?.lastEditInformation?.editor);
    this.createdAt = displayDate(meta?.createInformation?.createdAt);
    this.lastEditetAt = displayDate(meta?.lastEditInformation?.editedAt);
  }
}

export function displayName(person: PersonName | undefined): string {
  const name = `${person?.firstName ?? ''} ${person?.lastName ?? ''}`.trim();
  // The services name their own account "-" "-".
  return name === '- -' ? 'system' : name || 'Unbekannt';
}

function displayDate(date: Date | undefined): string {
  // Year 1 is how the services write "no date"; an unreadable date has no year at all.
  if (!date || !(date.getFullYear() > 1)) return 'Unbekannt';
  const digits = (value: number, length = 2) => String(value).padStart(length, '0');
  const day = `${digits(date.getDate())}.${digits(date.getMonth() + 1)}.${digits(date.getFullYear(), 4)}`;
  return `${day} ${digits(date.getHours())}:${digits(date.getMinutes())} Uhr`;
}
