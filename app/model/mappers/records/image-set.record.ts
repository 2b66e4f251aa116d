import type { WrappedRecord } from './meta.record';

/** A set of pictures for one kind of widget, made by staff. */
export type ImageSetRecord = WrappedRecord<{
  id: number;
  name: string;
  /** The document that holds the pictures; widgets name the set by it. */
  documentGuid: string;
}>;
