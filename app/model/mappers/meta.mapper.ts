/*
 * Builds the model's facts about who created and last changed something, for plain metadata, grids
 * and panels. The three entry functions give undefined for a missing record; for a present one
 * they spread the pair from `readWhoAndWhen` into the constructor and add their own fields. Inside
 * that pair a missing part becomes an empty object instead, so a `Meta` has both halves even when
 * the answer held neither.
 */
import { CreateInformation, emptyCreateInformation } from '../board/create-information';
import { EditInformation, emptyEditInformation } from '../board/edit-information';
import { GridMeta } from '../board/grid-meta';
import { Meta } from '../board/meta';
import { PanelMeta } from '../board/panel-meta';
import { PersonName } from '../board/person-name';
import { type Incomplete, given, readDateText } from './reading';
import type {
  CreateInformationRecord,
  EditInformationRecord,
  GridMetaRecord,
  MetaRecord,
  PanelMetaRecord,
  PersonNameRecord,
} from './records/meta.record';

type MaybeRecord<T> = Incomplete<T> | null | undefined;

export function fromMetaDto(record: MaybeRecord<MetaRecord>): Meta | undefined {
  return record ? new Meta(...readWhoAndWhen(record)) : undefined;
}

export function fromGridMetaDto(record: MaybeRecord<GridMetaRecord>): GridMeta | undefined {
  return record ? new GridMeta(...readWhoAndWhen(record), record.canCreatePanels ?? false) : undefined;
}

export function fromPanelMetaDto(record: MaybeRecord<PanelMetaRecord>): PanelMeta | undefined {
  if (!record) return undefined;
  return new PanelMeta(
    ...readWhoAndWhen(record),
    record.linkedPanelNavigationGridId ?? undefined,
    record.hasLinkedPanelPageContent ?? false,
  );
}

/**
 * A missing record is logged through `given` and replaced by the empty information. In a present
 * record a missing id or name becomes empty text without a log line, while an unreadable date is
 * logged and becomes `0001-01-01`.
 */
export function fromCreateInformationDto(record: MaybeRecord<CreateInformationRecord>): CreateInformation {
  const known = given(record, undefined, 'create information');
  if (!known) return emptyCreateInformation();
  return new CreateInformation(known.creatorId ?? '', fromPersonNameDto(known.creator), readDateText(known.createdAt, 'time of creation'));
}

export function fromEditInformationDto(record: MaybeRecord<EditInformationRecord>): EditInformation {
  const known = given(record, undefined, 'edit information');
  if (!known) return emptyEditInformation();
  return new EditInformation(
    known.editorId ?? '',
    fromPersonNameDto(known.editor),
    readDateText(known.editedAt, 'time of the last change'),
  );
}

export function fromPersonNameDto(record: MaybeRecord<PersonNameRecord>): PersonName {
  return new PersonName(record?.firstName ?? '', record?.lastName ?? '');
}

/**
 * The order of the pair matters: callers spread it into the first two constructor arguments,
 * creation before last change.
 */
function readWhoAndWhen(record: Incomplete<MetaRecord>): [CreateInformation, EditInformation] {
  return [fromCreateInformationDto(record.createInformation), fromEditInformationDto(record.lastEditInformation)];
}
