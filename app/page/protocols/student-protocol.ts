import { InjectionToken, type Type } from '@angular/core';
import type { MappedContents } from '../../model/contents/mapped-contents';
import type { TaskResult } from '../../model/tasks/task-result';

export interface ProtocolDocument {
  getBlob(): Promise<Blob>;
}

/** Writes a protocol as a PDF document. */
export interface StudentProtocol {
  /** @param pictures local addresses of pictures by their whole URL */
  createPDF(
    participantName: string,
    panelName: string,
    log: TaskResult,
    contents: MappedContents,
    detailed: boolean,
    pictures: ReadonlyMap<string, string>,
  ): Promise<ProtocolDocument>;
}

/** Loads the service on first use: what builds the document is large. */
export const STUDENT_PROTOCOL = new InjectionToken<() => Promise<Type<StudentProtocol>>>('STUDENT_PROTOCOL');
