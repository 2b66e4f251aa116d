/*
 * Describes H5P tasks to the editor, which fill a single field of the request and refer to their
 * content by an id.
 */
import { firstValueFrom } from 'rxjs';
import type { MainKind } from '../content-kind';

export const h5pKind: MainKind<'H5pTaskContent'> = {
  name: 'H5P',
  icon: 'web_asset',
  needsWholePage: true,
  previewIcon: () => 'web_asset',
  becomeCopy: async (task, uploadService) => {
    // Without a clone, the copy would share its content with the original. A task without an id is
    // left alone, and if cloning fails, the promise rejects and the old id stays.
    if (task.h5pContentId) task.h5pContentId = await firstValueFrom(uploadService.cloneH5pContent(task.h5pContentId));
  },
  read: (request) => [request.h5pTaskContent],
  write: (request, { content }) => (request.h5pTaskContent = content),
};
