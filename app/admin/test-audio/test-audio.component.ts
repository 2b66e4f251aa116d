/*
 * Edits the sounds for three kinds of answer, one row for each, and stores them with one button.
 * Loading fills the rows, and the editors' events replace a row with a changed copy and set its
 * flags. Saving takes the flagged rows one by one, writes or deletes the sound, reads back what is
 * stored and settles the row with it. Since a row can be edited while its request is on its way,
 * settling compares the row that was sent with the present one.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { type Observable, Subject, catchError, concat, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { asStored } from '../../core/dialogs/may-replace';
import { Replacement } from '../../core/dialogs/replacement';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { FileInfoService } from '../../core/media/files/file-info.service';
import { AnswerSounds } from '../../core/media/sound/answer-sounds';
import { SystemVariablesService, type TestAnswerKind } from '../../core/resources/system-variables/system-variables.service';
import { EditorAudioConfigComponent } from '../../editing/audio-config/editor-audio-config.component';
import type { AudioContent } from '../../model/contents/audio-content';
import { LoadedDirective } from '../../shell/loading/loaded.directive';

/** The sound for one kind of answer, as it is being edited. */
interface EditedSound {
  kind: TestAnswerKind;
  label: string;
  /** As the service has it; absent: there is none. */
  stored?: AudioContent;
  /**
   * The working copy. Its file is changed in place in settle, so it must not be the same object as
   * stored.
   */
  content: AudioContent;
  fileName: string;
  /** Still to be stored. */
  newFile?: File;
  /**
   * The template sets this only if the content names a file, so a new volume for a sound that
   * isn't there doesn't enable saving.
   */
  isChanged: boolean;
  isDeleted: boolean;
  /**
   * Made once for each sound on loading and carried along whenever the row is copied.
   */
  replacement: Replacement<AudioContent | undefined>;
}

/**
 * The order here is the order on the page and also the order of saving, as forkJoin keeps its
 * results in the order of its sources.
 */
const kinds: readonly (readonly [TestAnswerKind, string])[] = [
  ['Correct', 'Richtig'],
  ['Partial', 'Teilweise'],
  ['Wrong', 'Falsch'],
];

/** What is heard after an answer that was right, partly right or wrong. */
@Component({
  selector: 'frontend-test-audio',
  imports: [Button, EditorAudioConfigComponent, LoadedDirective],
  template: `
    <ng-container *frontendLoaded="stored; failure: 'Die Audios konnten nicht geladen werden.'">
      @for (sound of sounds(); track sound.kind) {
        <frontend-editor-audio-config
          [customLabel]="sound.label"
          [content]="sound.content"
          [fileName]="sound.fileName"
          [isEditor]="false"
          [forwardDeletion]="true"
          [contentUpdate$]="contentUpdate$"
          (fileChangedEvent)="change(sound.kind, { newFile: $event, fileName: $event.name, isDeleted: false })"
          (changedEvent)="change(sound.kind, { isChanged: !!sound.content.file })"
          (forwardedDeletion)="delete(sound.kind)"
        />
      }
      <p-button
        label="Speichern"
        icon="custom-icon-save"
        severity="secondary"
        [disabled]="!hasChanges()"
        [loading]="save.isRunning()"
        (onClick)="save.run()"
      />
    </ng-container>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }
    h2 {
      font-size: var(--font-size-large);
    }
    frontend-editor-audio-config {
      padding-bottom: var(--space-3);
      border-bottom: 1px solid var(--line);
    }
    p-button {
      justify-self: end;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TestAudioComponent {
  private readonly answerSounds = inject(AnswerSounds);
  private readonly dialogs = inject(Dialogs);
  private readonly systemVariablesService = inject(SystemVariablesService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly toast = inject(ToastService);

  protected readonly contentUpdate$ = new Subject<void>();
  protected readonly sounds = signal<readonly EditedSound[]>([]);
  protected readonly hasChanges = computed(() => this.sounds().some(({ isChanged, isDeleted }) => isChanged || isDeleted));
  protected readonly stored = rxResource({
    // forkJoin emits once all sounds are there, and a single failed load fails the whole. The rows
    // are copied into their own signal because they are edited afterwards.
    stream: () => forkJoin(kinds.map(([kind, label]) => this.load(kind, label))).pipe(tap((sounds) => this.sounds.set(sounds))),
  });

  /** One after the other. After a failure, the next save sends only those that are missing. */
  protected readonly save = action(
    () => concat(...this.sounds().flatMap((sound) => (sound.isChanged || sound.isDeleted ? [this.store(sound)] : []))),
    {
      failure: { summary: 'Ändern fehlgeschlagen', detail: 'Fehler beim ändern der Audios' },
      done: () => this.toast.success('Gespeichert', 'Die Änderungen für Audios wurden gespeichert', 2000),
    },
  );

  constructor() {
    protectChanges(() => this.hasChanges(), { isSaving: this.save.isRunning });
  }

  protected change(kind: TestAnswerKind, changes: Partial<EditedSound>): void {
    // Only the row of this kind becomes a new object; the others keep their identity, which settle
    // relies on.
    this.sounds.update((sounds) => sounds.map((sound) => (sound.kind === kind ? { ...sound, ...changes } : sound)));
  }

  protected delete(kind: TestAnswerKind): void {
    // Drops a chosen file and the change flag as well, so the row stands for a deletion and
    // nothing else. Choosing a file later turns isDeleted off again.
    this.change(kind, { content: emptySound(), fileName: '', newFile: undefined, isChanged: false, isDeleted: true });
  }

  private load(kind: TestAnswerKind, label: string): Observable<EditedSound> {
    const replacement = new Replacement<AudioContent | undefined>(this.dialogs);
    const edited: EditedSound = { kind, label, content: emptySound(), fileName: '', isChanged: false, isDeleted: false, replacement };
    // Without a file the row keeps the empty sound as its content. With one, stored gets a copy of
    // its own, so that editing the content doesn't alter what the next save compares with.
    return this.systemVariablesService
      .getAudioForTestAnswer(kind)
      .pipe(
        switchMap((content) =>
          content?.file
            ? this.nameOf(content).pipe(map((fileName) => ({ ...edited, stored: { ...content }, content, fileName })))
            : of({ ...edited, stored: content }),
        ),
      );
  }

  /** A sound without a name can still be heard and replaced. */
  private nameOf({ file }: AudioContent): Observable<string> {
    // A failure becomes an empty name here; passed on, it would make forkJoin fail and hide all
    // the sounds.
    return this.fileInfoService.getAudioInfoForFile(file).pipe(
      map(({ fileName, fileExtension }) => `${fileName}.${fileExtension}`),
      catchError(() => of('')),
    );
  }

  private store(sound: EditedSound): Observable<void> {
    const { kind, content, newFile, isDeleted, stored, replacement } = sound;
    // save calls this for each flagged row before the first request starts, so the values are
    // those at the moment of saving, even for a row whose turn comes later.
    const { file, volume, startsAt } = content;
    // From here on, undefined stands for a deletion: it selects the delete call and skips reading
    // back.
    const request: AudioContent | undefined = isDeleted ? undefined : { file, volume, startsAt };
    const service = this.systemVariablesService;
    const write = () => (request ? service.putAudioForTestAnswer(kind, request, newFile) : service.deleteAudioForTestAnswer(kind));
    // The answer sounds are told to forget right after the write and ahead of reading back, so
    // this happens even if the second read fails. Reading back supplies the file as the service
    // now names it.
    return replacement.store(service.getAudioForTestAnswer(kind), stored, request, write).pipe(
      tap(() => this.answerSounds.forget()),
      switchMap(() => (request ? asStored(service.getAudioForTestAnswer(kind), request) : of(undefined))),
      map((present) => this.settle(sound, present)),
    );
  }

  /** What was changed again while it was on its way still waits. */
  private settle(sent: EditedSound, stored: AudioContent | undefined): void {
    // A row is always found, as change maps the rows and drops none.
    const now = this.sounds().find(({ kind }) => kind === sent.kind)!;
    // The same object means that no event has touched the row since it was sent. The stored state
    // then becomes its content, in a fresh copy, and the flags are cleared.
    if (now === sent) {
      this.change(sent.kind, { stored, content: { ...(stored ?? emptySound()) }, newFile: undefined, isChanged: false, isDeleted: false });
    } else if (now.newFile === sent.newFile && stored) {
      // The upload has arrived, but something else has changed. If the volume went from 1 to 0.5
      // meanwhile, the row keeps 0.5 and its flag, takes over the stored file and drops newFile,
      // so the next save sends the volume without uploading again.
      now.content.file = stored.file;
      this.change(sent.kind, { stored, newFile: undefined });
    } else {
      // Another file was chosen meanwhile, or the sound sent was a deletion. Only the state to
      // compare with moves on; the newer edit and its flags stay for the next save.
      this.change(sent.kind, { stored });
    }
  }
}

/**
 * A function and not a constant: contents are changed in place, and a shared object would carry
 * one sound's values into another.
 */
function emptySound(): AudioContent {
  return { file: '', volume: 1, startsAt: 0 };
}
