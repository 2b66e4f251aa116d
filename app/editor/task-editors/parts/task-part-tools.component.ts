/*
 * Carries out what the panels ask for: it opens menus and overlays for a part, fetches pictures
 * and sounds and puts them into the draft. The overlays share target, which has to be set before
 * one of them opens, as their handlers read the part from there. Requests for new media instead
 * take their part along when they start, so the result reaches the right one even if target has
 * moved on. isWorking tells the owner that such a request is still running.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';
import { action } from '../../../core/dialogs/action';
import { FileInfoService } from '../../../core/media/files/file-info.service';
import type { TakeSound } from '../../../editing/audio-config/editor-audio-config.component';
import { type NewAudioRequest, type NewPictureRequest, NewMediaService } from '../../../editing/media/new-media.service';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { ContextMenus } from '../../../staff-kit/context-menu/context-menus';
import { OverlayManager } from '../../../shell/overlays/overlay-manager';
import { OverlaySupervisor } from '../../../shell/overlays/overlay-supervisor';
import { map } from 'rxjs';
import { injectRemoval, isFilledIn } from '../../../editing/simple-contents/removal';
import { AudioContentEditOverlayComponent } from '../overlays/audio-content-edit-overlay.component';
import { ContentPositionEditOverlayComponent } from '../overlays/content-position-edit-overlay.component';
import { PictureContentEditOverlayComponent } from '../overlays/picture-content-edit-overlay.component';
import { TextContentEditOverlayComponent } from '../overlays/text-content-edit-overlay.component';
import type { TaskDraft } from '../task-draft';

/**
 * Gives the parts of a task their pictures, texts and sounds. It stands once in the window of a task editor, whose panels ask
 * it; one part is worked on at a time.
 */
@Component({
  selector: 'frontend-task-part-tools',
  imports: [
    AudioContentEditOverlayComponent,
    ContentPositionEditOverlayComponent,
    PictureContentEditOverlayComponent,
    TextContentEditOverlayComponent,
  ],
  templateUrl: './task-part-tools.component.html',
  styles: ':host { position: absolute; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskPartToolsComponent {
  private readonly contextMenus = inject(ContextMenus);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly newMediaService = inject(NewMediaService);
  private readonly askRemoval = injectRemoval();

  readonly draft = input.required<TaskDraft>();
  /** Its text stands above or below the picture, in a size of its own. */
  readonly isPictureTask = input(false, { transform: booleanAttribute });
  /** Parts lie on the picture that nobody would see without it. It can be replaced. */
  readonly keepsPicture = input(false, { transform: booleanAttribute });
  readonly pictureRemoved = output<void>();

  /**
   * Set before the draft adds the text, so it is already there when the view follows the change.
   * It is a plain field, so setting it alone updates nothing.
   */
  partWithNewText?: TaskMediaRecord;

  /** The part under work. */
  protected readonly target = signal<TaskMediaRecord | undefined>(undefined);
  /** Of a part that is nothing without its text. */
  protected readonly removal = signal<{ label: string; run: () => void } | undefined>(undefined);
  protected readonly positionToEdit = signal<'main' | 'text'>('main');
  protected readonly currentFileName = signal('');
  protected readonly managers = {
    audio: new OverlayManager(),
    picture: new OverlayManager(),
    position: new OverlayManager(),
    text: new OverlayManager(),
  };

  /** What is made belongs to the part for which somebody has asked. */
  private readonly newPicture = action(
    (request: NewPictureRequest, part: TaskMediaRecord) =>
      this.newMediaService
        .getPicture(request, { file: part.pictureContent?.file, name: 'file.png' })
        .pipe(map((file) => () => this.draft().setPicture(part, file))),
    { failure: 'Das Bild konnte nicht übernommen werden.', done: (take) => take() },
  );
  /**
   * The request yields a function and not the sound itself; done calls it, and only then is the
   * draft changed. The part is fixed when the run starts, whatever target holds by the time the
   * file arrives.
   */
  private readonly newSound = action(
    (request: NewAudioRequest, part: TaskMediaRecord, text?: string) =>
      this.newMediaService.getSound(request, { text, sound: part.audioContent }).pipe(
        map(
          ({ file, transcriptionData }) =>
            () =>
              this.draft().setAudio(part, file, transcriptionData),
        ),
      ),
    { failure: 'Die Audiodatei konnte nicht übernommen werden.', done: (take) => take() },
  );
  /** Until it is done the task can't be applied: what is still coming would get lost. */
  readonly isWorking = computed(() => this.newPicture.isRunning() || this.newSound.isRunning());

  constructor() {
    const { audio, picture, position, text } = this.managers;
    // The overlay for the place is opened from within the one for the picture or the text, so it
    // is made a child of both. Only the other three are registered with the supervisor.
    picture.addChild(position);
    text.addChild(position);
    const supervisor = inject(OverlaySupervisor);
    supervisor.register(audio, picture, text);
    // The same three that were registered have to be taken off again, or the supervisor would keep
    // managers of a closed window. A manager added above belongs in both calls.
    inject(DestroyRef).onDestroy(() => supervisor.deregister(audio, picture, text));
  }

  addPicture(event: Event, part: TaskMediaRecord): void {
    this.target.set(part);
    // Read once for the whole menu: a request that ends while the menu is open does not enable its
    // entries.
    const disabled = this.newPicture.isRunning();
    this.contextMenus.open(placed(event), [
      { label: 'Datei', icon: 'custom-icon-upload-file', disabled, command: () => this.newPicture.run('file', part) },
      { label: 'Foto', icon: 'custom-icon-image-cam-add', disabled, command: () => this.newPicture.run('photo', part) },
    ]);
  }

  addText(part: TaskMediaRecord): void {
    this.partWithNewText = part;
    this.draft().addText(part);
  }

  addAudio(event: Event, part: TaskMediaRecord): void {
    this.target.set(part);
    const disabled = this.newSound.isRunning();
    this.contextMenus.open(placed(event), [
      { label: 'Datei', icon: 'custom-icon-audio-file', disabled, command: () => this.newSound.run('file', part) },
      {
        label: 'Versprachlichung',
        icon: 'custom-icon-transcribe',
        disabled,
        // The text is read when the entry is chosen, not when the menu opens.
        command: () => this.newSound.run('transcribe', part, part.textContent?.text),
      },
      { label: 'Aufnahme', icon: 'custom-icon-mic', disabled, command: () => this.newSound.run('record', part) },
    ]);
  }

  editPicture(event: Event, part: TaskMediaRecord, panel: HTMLElement): void {
    this.edit('picture', event, part, panel);
  }

  /** @param removal what the bin does, if not just take the text away */
  editText(event: Event, part: TaskMediaRecord, panel: HTMLElement, removal?: { label: string; run: () => void }): void {
    // Set on each call, also to undefined, so that the bin does not run the removal of a part
    // edited earlier.
    this.removal.set(removal);
    this.edit('text', event, part, panel);
  }

  /**
   * Sets the target first and opens the overlay only after the name of the file has been found.
   * The default for panel is taken from the event at the call, before the wait.
   */
  async editAudio(event: Event, part: TaskMediaRecord, panel = event.target as HTMLElement): Promise<void> {
    this.target.set(part);
    const { files } = this.draft();
    const place = this.draft().placeOf(part);
    // An index of 2 in a category gives [2, 'category'], an answer with index 1 gives [1] and
    // leaves kind undefined. A part without a place leaves both undefined.
    const [index, kind] = place && 'categoryIndex' in place ? [place.categoryIndex, 'category'] : [place?.answerIndex];
    this.currentFileName.set(await this.fileInfoService.getCurrentContentFileName(part, files, index, kind));
    // Another part may have become the target during the wait; then this overlay does not open
    // over it.
    if (this.target() === part) this.edit('audio', event, part, panel);
  }

  protected editPosition(event: Event, position: 'main' | 'text'): void {
    // Has to come before the toggle, so that the overlay opens for the right one of the two
    // places.
    this.positionToEdit.set(position);
    this.managers.position.toggle(event);
  }

  protected getPicture(request: NewPictureRequest): void {
    const part = this.target();
    if (part) this.newPicture.run(request, part);
  }

  protected speak(text: string): void {
    const part = this.target();
    // The text comes from the caller, unlike in the menu of addAudio, which reads it from the
    // record.
    if (part) this.newSound.run('transcribe', part, text);
  }

  /**
   * A field and not a method, so it can be passed on as a value and keep its this. The file is
   * already there, so it goes to the draft without a request and isWorking stays as it is.
   */
  protected readonly takeSound: TakeSound = (file, transcription) => {
    const part = this.target();
    if (part) this.draft().setAudio(part, file, transcription);
  };

  protected removeText(): void {
    const removal = this.removal();
    // Without a removal of its own, the text is taken away like any other medium, with the
    // question that belongs to it.
    if (!removal) return this.remove('textContent');
    for (const manager of Object.values(this.managers)) manager.hide();
    // Let go before run, which may delete the whole part. This path does not call askRemoval;
    // whatever is to be asked is up to run.
    this.target.set(undefined);
    removal.run();
  }

  protected remove(medium: 'pictureContent' | 'audioContent' | 'textContent'): void {
    // Held here because the callback may run later, when target could be another part.
    const part = this.target();
    if (!part) return;
    for (const manager of Object.values(this.managers)) manager.hide();
    // Only the medium in question is looked at: a part with a long text but no picture does not
    // count as filled in when its picture is removed. The draft drops the medium before
    // pictureRemoved goes out, so listeners find it gone.
    this.askRemoval(isFilledIn({ [medium]: part[medium] }), () => {
      this.draft().removeMedium(part, medium);
      if (medium === 'pictureContent') this.pictureRemoved.emit();
    });
  }

  private edit(overlay: 'audio' | 'picture' | 'text', event: Event, part: TaskMediaRecord, panel: HTMLElement): void {
    // Comes before show, so the overlay opens with this part and not the one before.
    this.target.set(part);
    this.managers[overlay].show(event, panel);
  }
}

/** A press of a key happens nowhere: then the menu opens at the button. */
function placed(event: Event): MouseEvent {
  // A click made by a key has a detail of 0 and no useful position, a real press at least 1.
  if (event instanceof MouseEvent && event.detail > 0) return event;
  // The rectangle is measured in the window, just like clientX and clientY: a button with left 40
  // and bottom 300 opens the menu at 40, 300. A target that is no element gives 0, 0.
  const { left = 0, bottom = 0 } = event.target instanceof Element ? event.target.getBoundingClientRect() : {};
  // It must be cancelable, or a call of preventDefault on it would have no effect.
  return new MouseEvent('click', { clientX: left, clientY: bottom, cancelable: true });
}
