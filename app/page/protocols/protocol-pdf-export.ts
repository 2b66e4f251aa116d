/*
 * Exports protocols in a fixed order: first the contents they refer to, then the pictures people
 * have worked on, then one PDF after the other, and at last a single file or a ZIP. The progress
 * dialog runs alongside, and its being closed is taken as a cancellation. A missing picture or a
 * failed PDF doesn't stop the export but ends in a warning, while a failure of a whole stage
 * leaves its reason in the dialog and rejects. Lists of protocols and documents are matched by
 * index throughout.
 */
import { DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import dayjs from 'dayjs';
import { firstValueFrom } from 'rxjs';
import { saveFile } from '../../core/media/files/save-file';
import { ZipService } from '../../core/media/files/zip.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { MediaPoolProgressService } from '../../core/dialogs/progress/media-pool-progress.service';
import type { MappedContents } from '../../model/contents/mapped-contents';
import { fileReference } from '../../model/mappers/file-reference';
import type { PageInteraction, TaskResult } from '../../model/tasks/task-result';
import { MappedContentService } from '../mapped-content.service';
import { type ProtocolNames, panelOf, participantOf } from './protocol-texts';
import { STUDENT_PROTOCOL } from './student-protocol';

export interface ProgressData {
  taskTitle: string;
  taskDescription: string;
  /** 0 to 100. */
  percentage: number;
  progressDescription: string;
  /**
   * Names the stage that failed, while detailedErrorReason holds the message of the error itself.
   */
  errorReason?: string;
  detailedErrorReason?: string;
}

/** How far the export is; after a failure its reasons stay until somebody closes the dialog. */
@Injectable({ providedIn: 'root' })
export class ProtocolExportProgress extends MediaPoolProgressService<ProgressData> {}

/** Saves protocols as PDF documents, several of them packed into one ZIP file. */
@Injectable({ providedIn: 'root' })
export class ProtocolPdfExport {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly mappedContentService = inject(MappedContentService);
  private readonly pictureService = inject(PictureService);
  private readonly progress = inject(ProtocolExportProgress);
  private readonly zipService = inject(ZipService);
  private readonly toastService = inject(ToastService);

  async save(logs: readonly TaskResult[], names: ProtocolNames, detailed: boolean): Promise<void> {
    if (!logs.length) return;
    let finishedSteps = 0;
    // Two steps, contents and pictures, come on top of one per protocol: with 3 protocols each
    // step adds 20 percent.
    const finishStep = () => this.progress.updateProgressData({ percentage: (++finishedSteps / (logs.length + 2)) * 100 });
    this.progress.setProgressData({
      taskTitle: 'Teilnehmerprotokoll exportieren',
      taskDescription: 'Die ausgewählten Protokolle werden exportiert.',
      percentage: 0,
      progressDescription: '',
    });

    this.tell('Inhalte werden heruntergeladen');
    const contents = await this.orReport(
      'Fehler beim Laden der Inhalte',
      firstValueFrom(this.mappedContentService.getMappedContents(contentIdsOf(logs))),
    );
    finishStep();
    // Addresses of the loaded pictures by file path. Created out here and filled by loadPictures,
    // so that the finally block can release them even when a later stage fails.
    const pictures = new Map<string, string>();
    try {
      this.tell('Bilder werden heruntergeladen');
      const withoutPicture = await this.loadPictures(logs, contents, pictures);
      const isDrawn = (interaction: PageInteraction) => !withoutPicture.has(referenceOf(interaction));
      // Works on copies: the original protocols keep all their interactions, by which the warning
      // below finds out where pictures are missing.
      const drawable = logs.map((log) => ({ ...log, pageInteractions: log.pageInteractions.filter(isDrawn) }));
      finishStep();
      const documents = await this.orReport(
        'Die PDF-Dokumente konnten nicht erstellt werden',
        this.createDocuments(drawable, names, contents, detailed, pictures, finishStep),
      );
      // A cancelled export may have fewer documents than protocols, so nothing is saved and nobody
      // is warned about the rest.
      if (!this.progress.isShown) return; // somebody has cancelled
      // Documents stand at the index of their protocol, with undefined for a failed one. Both
      // filters drop the same places, so exported and files still match: from [a, undefined, c]
      // the first and third protocol remain.
      const exported = logs.filter((_, index) => documents[index]);
      const files = documents.filter((document) => !!document);
      if (files.length === 1) saveFile(this.document, files[0], singleFileName(exported[0], names));
      else await this.saveZip(exported, names, files);
      this.progress.clearProgressData();
      // Stays silent when no protocol is concerned, as the list is then an empty text.
      const warn = (summary: string, detail: string, concerned: readonly TaskResult[]) => {
        const list = concerned.map((log) => `${participantOf(log, names).replace('_', ' ')} (${panelOf(log, names)})`).join(', ');
        if (list) this.toastService.warn(summary, `${detail}: ${list}`, 20_000);
      };
      const incomplete = exported.filter(({ pageInteractions }) => !pageInteractions.every(isDrawn));
      warn('Nicht alle Bilder sind dabei', 'Es fehlen Bilder bei', incomplete);
      const left = logs.filter((log) => !exported.includes(log));
      warn('Teilexport', 'Diese Protokolle konnten nicht erstellt werden', left);
    } finally {
      // An object URL keeps its picture in memory until it is revoked, so this has to happen after
      // success, failure and cancellation alike.
      for (const address of pictures.values()) URL.revokeObjectURL(address);
    }
  }

  /**
   * The pictures on which participants have ticked and written. Gives the contents without one: their pictures are gone, or
   * closed to whoever exports, and the protocols can do without.
   */
  private async loadPictures(
    logs: readonly TaskResult[],
    { mappedContents }: MappedContents,
    pictures: Map<string, string>,
  ): Promise<ReadonlySet<number>> {
    // Takes in contents without a picture path as well as those whose picture fails to load.
    // Contents that share a file load it once, since the addresses are kept by path.
    const withoutPicture = new Set<number>();
    for (const id of new Set(logs.flatMap(({ pageInteractions }) => pageInteractions.map(referenceOf)))) {
      const path = mappedContents.get(id)?.pictureWithSubContents[0]?.pictureContent?.filePath;
      if (path && pictures.has(path)) continue;
      const picture = path && (await this.pictureService.loadPicture(fileReference(path), `${path}.png`).catch(() => undefined));
      if (picture) pictures.set(path, URL.createObjectURL(picture));
      else withoutPicture.add(id);
    }
    return withoutPicture;
  }

  /** One for each protocol; nothing for one that can't be written, such as where a task is closed to whoever exports. */
  private async createDocuments(
    logs: readonly TaskResult[],
    names: ProtocolNames,
    contents: MappedContents,
    detailed: boolean,
    pictures: ReadonlyMap<string, string>,
    finishStep: () => void,
  ): Promise<(Blob | undefined)[]> {
    // The token yields a function that resolves to what the injector has to look up, so this is
    // asked for only when documents are to be made.
    const studentProtocol = this.injector.get(await this.injector.get(STUDENT_PROTOCOL)());
    const documents: (Blob | undefined)[] = [];
    const failures: unknown[] = [];
    // One after the other, with a breath between them: hundreds at once would freeze the page.
    for (const log of logs) {
      // Checked before each document: one that is already being made is finished, and the list
      // then ends early.
      if (!this.progress.isShown) break;
      this.tell(`PDFs werden generiert [${documents.length + 1} / ${logs.length}]`);
      await new Promise((resolve) => setTimeout(resolve));
      const [participant, panel] = [participantOf(log, names), panelOf(log, names)];
      const document = studentProtocol.createPDF(participant, panel, log, contents, detailed, pictures).then((made) => made.getBlob());
      // A failure is entered as undefined instead of being left out, or every later document would
      // move to the wrong protocol.
      documents.push(
        await document.catch((error: unknown) => {
          console.error(error);
          failures.push(error);
          return undefined;
        }),
      );
      // Failed documents count as well, so that the percentage reaches 100.
      finishStep();
    }
    // Only when not a single document came about does the whole stage fail, with the first error
    // as its reason. If 2 of 3 fail, the one that worked is still saved.
    if (failures.length === logs.length) throw failures[0];
    return documents;
  }

  /**
   * Expects the document at each index to belong to the protocol at the same index, because the
   * file names are taken from there.
   */
  private async saveZip(logs: readonly TaskResult[], names: ProtocolNames, documents: readonly Blob[]): Promise<void> {
    const files = documents.map((pdf, index) => new File([pdf], fileNameInZip(logs[index], names), { type: 'application/pdf' }));
    this.tell('ZIP-Datei wird generiert');
    const zip = this.zipService.zipFiles(files, 'Protokolle.zip');
    saveFile(this.document, await this.orReport('ZIP-Datei konnte nicht erstellt werden', firstValueFrom(zip)), 'Protokolle.zip');
  }

  private tell(progressDescription: string): void {
    this.progress.updateProgressData({ progressDescription });
  }

  /**
   * Passes the result through. A failure is written into the dialog and thrown again, so that save
   * stops before it would clear the dialog, and the reasons stay visible.
   */
  private async orReport<T>(errorReason: string, work: Promise<T>): Promise<T> {
    try {
      return await work;
    } catch (error) {
      this.progress.updateProgressData({ errorReason, detailedErrorReason: (error as Error | undefined)?.message });
      throw error;
    }
  }
}

function referenceOf({ contentReferenceId }: { contentReferenceId: number }): number {
  return contentReferenceId;
}

/**
 * Gathers the contents behind every kind of task and interaction. One that several protocols share
 * is requested once.
 */
function contentIdsOf(logs: readonly TaskResult[]): number[] {
  const references = logs.flatMap((log) => [
    ...log.multipleChoiceGuesses,
    ...log.orderingTaskGuesses,
    ...log.categoryAssignmentTaskGuesses,
    ...log.spotTheErrorsTaskGuesses,
    ...log.labelingTaskGuesses,
    ...log.h5pTaskGuesses,
    ...log.pageInteractions,
    ...log.openEndedQuestionTextAnswers,
  ]);
  return [...new Set(references.map(referenceOf))];
}

/**
 * The date is the day of the export, not that of the visit.
 */
function singleFileName(log: TaskResult, names: ProtocolNames): string {
  return toFileName(`${dayjs().format('YYYY_MM_DD')}_Teilnehmerprotokoll_${participantOf(log, names)}_${panelOf(log, names)}`);
}

/** Participants open a panel more than once: the start tells the protocols apart. */
function fileNameInZip(log: TaskResult, names: ProtocolNames): string {
  return toFileName(`${panelOf(log, names)}-${participantOf(log, names)}-${dayjs(log.startedAt).format('YYYY-MM-DD-HH-mm-ss')}`);
}

/** Names of panels may hold signs that stand for folders, or that no file name can have. */
function toFileName(name: string): string {
  // Each such sign becomes its own underscore and the ending is added afterwards: "A/B: 1" gives
  // "A_B_ 1.pdf".
  return `${name.replace(/[\p{Cc}<>:"/\\|?*]/gu, '_')}.pdf`;
}
