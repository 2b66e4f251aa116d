import type { MetaRecord } from '../../app/model/mappers/records/meta.record';
import type { Asker } from '../people/access';

function person({ name }: Asker) {
  const [firstName = '', ...lastName] = name.split(' ');
  return { firstName, lastName: lastName.join(' ') };
}

/** Who made something, and that nobody has changed it since. */
export function createdBy(asker: Asker): MetaRecord {
  const now = new Date().toISOString();
  return {
    createInformation: { creatorId: asker.id, creator: person(asker), createdAt: now },
    lastEditInformation: { editorId: asker.id, editor: person(asker), editedAt: now },
  };
}

/** Without its former `meta`, something has just been made. */
export function editedBy(asker: Asker, meta = createdBy(asker)): MetaRecord {
  return { ...meta, lastEditInformation: createdBy(asker).lastEditInformation };
}
