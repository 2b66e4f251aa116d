/*
 * Writes an H5P task into its single request field, replacing any before.
 */
import type { MainKind } from '../content-kind';

export const h5pKind: MainKind<'H5pTaskContent'> = {
  name: 'H5P',
  icon: 'web_asset',
  write: (request, { content }) => (request.h5pTaskContent = content),
};
