import { type Signal, computed, signal } from '@angular/core';
import type { SoundInPlace } from '../../core/media/sound/speech-renewal';
import type { WithThumbnail } from '../../model/editor/content-requests';
import type { TaskContentFiles } from '../../model/editor/pending-files';
import type { TranscriptionDataRecord } from '../../model/mappers/records/media.record';
import type { TaskMediaRecord } from '../../model/mappers/records/task.record';
import { createText } from '../../editing/content-kinds/text/text-kind';
import type { TaskMediaService } from '../../editing/content-kinds/shared/task-media.service';
import { copyTaskFiles, createTaskFiles, removeTaskPart } from '../../editing/files/task-files';
import { hasContent } from '../../tasks/shared/item-content';
import type { TaskEditorData } from './task-editors';

type Task = TaskMediaRecord & WithThumbnail;
type Medium = 'pictureContent' | 'audioContent' | 'textContent';

/**
 * A task under work, with its new files. Its records change in place; `task` and `read` count as new after every change, and
 * whoever changes a record by himself calls `changed`.
 */
export class TaskDraft<Edited extends Task = Task> {
  readonly content: Edited;
  readonly files: TaskContentFiles;
  readonly task: Signal<Edited>;
  private readonly changes = signal(0);
  /** Of parts whose text has changed since their sound came: as it was then. */
  private readonly formerTexts = new Map<TaskMediaRecord, string>();

  constructor(
    data: TaskEditorData<Edited>,
    create: () => Edited,
    private readonly media: TaskMediaService<Edited>,
  ) {
    this.content = data.content ? media.cloneContent(data.content) : create();
    this.files = data.files ? copyTaskFiles(data.files) : createTaskFiles();
    this.task = this.read(() => this.content);
  }

  read<Value>(value: () => Value): Signal<Value> {
    return computed(() => (this.changes(), value()), { equal: () => false });
  }

  changed(): void {
    this.changes.update((count) => count + 1);
  }

  setThumbnail(picture: File): void {
    this.content.thumbnailObject = picture;
  }

  get hasChanges(): boolean {
    return this.changes() > 0;
  }

  write(part: TaskMediaRecord, text: string): void {
    const { textContent } = part;
    if (!textContent || textContent.text === text) return;
    this.noteText(part);
    textContent.text = text;
    this.changed();
  }

  addText(part: TaskMediaRecord): void {
    this.noteText(part);
    part.textContent = createText();
    this.changed();
  }

  /** Beside the texts that were written here: they are to be spoken anew when the task is applied. */
  get soundsInPlace(): SoundInPlace[] {
    const parts = [...this.formerTexts.keys()].filter((part) => part === this.content || this.placeOf(part));
    return parts.map((part) => this.soundInPlace(part));
  }

  soundInPlace(part: TaskMediaRecord): SoundInPlace {
    const text = part.textContent?.text ?? '';
    return {
      sound: part.audioContent,
      texts: [[this.formerTexts.get(part) ?? text, text]],
      take: (speech, transcription) => this.setAudio(part, speech, transcription),
    };
  }

  setPicture(part: TaskMediaRecord, file: File): void {
    this.media.processPicture(file, part, this.content, this.files);
    this.changed();
  }

  /** @param transcription from which it was spoken; one that was only cut still says the same */
  setAudio(part: TaskMediaRecord, file: File, transcription?: TranscriptionDataRecord): void {
    if (part.audioContent?.transcriptionData !== transcription) this.formerTexts.delete(part);
    this.media.processAudio(file, part, this.content, this.files, transcription);
    this.changed();
  }

  removeMedium(part: TaskMediaRecord, medium: Medium): void {
    if (medium === 'textContent') this.noteText(part);
    else this.media.addFileToFilesDTO(medium === 'pictureContent' ? 'Picture' : 'Audio', undefined, part, this.content, this.files);
    part[medium] = undefined;
    this.changed();
  }

  /** Takes a part out of the list that holds it, with its files. */
  removePart<Part extends TaskMediaRecord>(part: Part, list: Part[]): void {
    const place = this.media.placeOf(part, this.content);
    list.splice(list.indexOf(part), 1);
    if (place) removeTaskPart(this.files, place);
    this.changed();
  }

  /** Participants would find blank tiles for what nobody has filled in. */
  removeBlankParts<Part extends TaskMediaRecord>(list: Part[]): void {
    for (const part of list.filter((each) => !hasContent(each))) this.removePart(part, list);
  }

  placeOf(part: TaskMediaRecord) {
    return this.media.placeOf(part, this.content);
  }

  private noteText(part: TaskMediaRecord): void {
    if (!this.formerTexts.has(part)) this.formerTexts.set(part, part.textContent?.text ?? '');
  }
}
