/*
 * Describes a certificate template as a record of read-only fields, which names its file by
 * `fileGuid` and doesn't hold the contents.
 */
import type { CreateInformation } from '../board/create-information';
import type { EditInformation } from '../board/edit-information';

/** A document from which certificates are made. */
export interface CertificationTemplate {
  readonly id: number;
  readonly name: string;
  readonly fileGuid: string;
  readonly createInformation: CreateInformation;
  readonly editInformation: EditInformation;
}
