/*
 * Describes the JSON shapes in which templates for pages, layouts and certifications arrive, and
 * in which layouts are sent or renamed. Answers come inside a `WrappedRecord`, requests go out
 * bare. These are types alone, so nothing is checked at run time.
 */
import type { LayoutTemplate, LayoutTemplateCell } from '../../templates/layout-template';
import type { CreateInformationRecord, WrappedRecord } from './meta.record';

export interface PageTemplateRecord {
  id: number;
  name: string;
  contentReferenceId: number;
  contentId: number;
  isShared: boolean;
}

export type PageTemplateAnswer = WrappedRecord<PageTemplateRecord, { createInformation: CreateInformationRecord }>;

/** Nobody reads its `meta`. */
export type LayoutTemplateAnswer = WrappedRecord<LayoutTemplate>;

export interface LayoutTemplateRequest {
  name: string;
  rowTemplate: string;
  columnTemplate: string;
  /**
   * Cells are typed without `id`, but a loaded cell held in a variable still fits, `id` included:
   * the compiler does not remove it.
   */
  cells: Omit<LayoutTemplateCell, 'id'>[];
  isShared: boolean;
}

/** Changes what it names. */
export interface LayoutTemplateRenameRequest {
  name: string;
  isShared?: boolean;
}

export interface CertificationTemplateRecord {
  id: number;
  name: string;
  fileGuid: string;
}

export type CertificationTemplateAnswer = WrappedRecord<CertificationTemplateRecord>;
