/*
 * Turns a rectangle drawn on the picture into a sound box with recognised text or into a picture
 * box, reads text below existing boxes, and merges sound boxes. A drawing passes from draw through
 * the scan action to makeBox, which sends it to text recognition or to the cutout. Whatever is
 * spoken goes through speak, and what somebody agreed to in the dialog reaches the box through
 * speakAnew. Which tool is armed is held in KonvaEventService. Page and area are fixed before the
 * first wait, since people may turn pages while the work runs.
 */
import { DestroyRef, Injectable, computed, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type Konva from 'konva';
import { firstValueFrom, map } from 'rxjs';
import { locationOnPicture } from '../../../canvas/geometry/content-fitting';
import { KonvaEventService } from '../../../canvas/konva-event.service';
import { drawnRectangle } from '../../../canvas/konva-scaling.service';
import { TransformerService } from '../../../canvas/transformer.service';
import { action } from '../../../core/dialogs/action';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { PictureService } from '../../../core/media/pictures/picture.service';
import { TtsService } from '../../../core/media/sound/tts.service';
import type { SpokenText } from '../../../core/media/sound/spoken-text';
import type { ContentPage } from '../../../model/editor/content-page';
import type { EditorContent } from '../../../model/editor/editor-content';
import type { LocationRecord } from '../../../model/mappers/records/boxed-content.record';
import type { TranscriptionDataRecord } from '../../../model/mappers/records/media.record';
import { EditorMenuService } from '../../add-menu/editor-menu.service';
import { NewMediaService } from '../../../editing/media/new-media.service';
import { SpeechFailures } from '../../../editing/audio-config/speech-failures';
import { ContentManagementService } from '../../contents/content-management.service';
import { EditorSession } from '../../editor-session';
import { FileChangeService } from '../../files/file-change.service';
import { croppedLocation } from '../../properties/box-places';
import { WorkUnderWay } from '../../../editing/under-way/work-under-way';
import { BoxedAudioService } from './boxed-audio.service';
import { DrawingService } from './drawing.service';

/** Somebody draws around a text that is to be spoken, or around a part of the picture that becomes a box of its own. */
export type DrawingTool = 'text' | 'cutout';

type AudioBox = EditorContent<'BoxedAudioContent'>;
/** Picture boxes may have a sound, too. */
export type SpeakingBox = EditorContent<'BoxedAudioContent' | 'BoxedPictureContent'>;

const making = 'Die Box wird erstellt ...';

/** Pixels. Who draws less has only touched the picture. */
const MIN_SIZE = 5;

/**
 * Used when merging only. Elsewhere speak is called without texts of its own.
 */
const mergingFailures = {
  failure: 'Fehler bei TTS',
  limit: 'Das Tageslimit für TTS ist erreicht. Bitte versuchen Sie es morgen erneut.',
};

/** Makes boxes of what staff draw on the picture of the current area, and one box of several. */
@Injectable()
export class BoxTools {
  private readonly session = inject(EditorSession);
  private readonly konvaEventService = inject(KonvaEventService);
  private readonly drawingService = inject(DrawingService);
  private readonly boxedAudioService = inject(BoxedAudioService);
  private readonly transformerService = inject(TransformerService);
  private readonly editorMenuService = inject(EditorMenuService);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly fileChangeService = inject(FileChangeService);
  private readonly pictureService = inject(PictureService);
  private readonly ttsService = inject(TtsService);
  private readonly work = inject(WorkUnderWay);
  private readonly newMediaService = inject(NewMediaService);
  private readonly speechFailures = inject(SpeechFailures);
  private readonly toastService = inject(ToastService);

  /**
   * With requireSync the signal has a value from the start, and Angular throws if the source
   * doesn't emit on subscription.
   */
  private readonly isTextWanted = toSignal(this.konvaEventService.isDrawing$, { requireSync: true });
  /** The tool with which somebody is to draw. */
  readonly armed = computed<DrawingTool | undefined>(() =>
    this.isTextWanted() ? 'text' : this.konvaEventService.isDrawingPictureBoxCutout() ? 'cutout' : undefined,
  );
  /**
   * Made as a field because toObservable needs an injection context, which draw no longer has. Its
   * false breaks off a drawing that has begun.
   */
  private readonly isArmed$ = toObservable(this.armed).pipe(map((tool) => !!tool));

  /**
   * The tool is handed over as an argument, because draw has disarmed by the time this runs.
   */
  private readonly scan = action((tool: DrawingTool, rectangle: Konva.Rect) => this.makeBox(tool, rectangle), {
    failure: 'Die Box konnte nicht erstellt werden.',
  });
  readonly isScanning = this.scan.isRunning;
  readonly merge = action(() => this.mergeAudioBoxes(this.session.selectedContents() as AudioBox[]), {
    failure: 'Die Boxen konnten nicht zusammengefügt werden.',
  });
  /** Reads aloud what is written where a box lies, and makes that its sound. */
  readonly readText = action((box: SpeakingBox) => this.speakTextBelow(box), { failure: 'Der Text konnte nicht erkannt werden.' });
  /** Sounds that lie on one picture. */
  readonly canMerge = computed(() => {
    // With nothing selected `first` is undefined, but then `others` is empty and the comparison
    // never reads it.
    const [first, ...others] = this.session.selectedContents();
    return this.session.selectionType() === 'boxed-audio' && others.every(({ cellIndex }) => cellIndex === first.cellIndex);
  });

  constructor() {
    // The flags live in another service and would not go with this one.
    inject(DestroyRef).onDestroy(() => this.disarm());
  }

  /**
   * Clears both flags, whichever tool was armed. This also ends a drawing in progress, through
   * isArmed$.
   */
  disarm(): void {
    this.konvaEventService.isDrawing$.next(false);
    this.konvaEventService.isDrawingPictureBoxCutout.set(false);
  }

  /** @param surface lies over the canvas, so that boxes stay where they are meanwhile */
  draw(press: PointerEvent, surface: Element): void {
    const [tool, canvas] = [this.armed(), this.session.konvaData()];
    // While a box is being made no second drawing can start, even if a tool has been armed again.
    if (!tool || !canvas || this.isScanning()) return;
    // The press landed on the surface above the canvas, so Konva has not seen it. Without this the
    // drawing would start from an old pointer position, or from none.
    canvas.stage.setPointersPositions(press);
    const { dynamicContents } = canvas.areas[this.session.cellIndex()];
    const fill = tool === 'text' ? 'red' : 'darkred';
    // Gives undefined when there is no pointer position to start from, hence the question mark. A
    // drawing that is broken off completes without a rectangle.
    this.drawingService.drawRectangularBox(canvas.stage, dynamicContents, surface, this.isArmed$, fill)?.subscribe((rectangle) => {
      this.disarm();
      // The shorter side decides: 200 by 4 pixels is thrown away, 5 by 5 is kept. From here on the
      // rectangle belongs to this class, which has to destroy it.
      if (Math.min(rectangle.width(), rectangle.height()) < MIN_SIZE) rectangle.destroy();
      else this.scan.run(tool, rectangle);
    });
  }

  private async makeBox(tool: DrawingTool, rectangle: Konva.Rect): Promise<void> {
    const [page, cellIndex] = [this.session.currentContentPage(), this.session.cellIndex()];
    const picture = page?.layout.cells[cellIndex].mainPicture?.konvaNode as Konva.Image | undefined;
    try {
      // The return still passes through finally, so the rectangle goes even when there is no
      // picture to work on.
      if (!page || !picture?.image()) return;
      // Somebody may turn to another page while this one is read.
      const place = { page, cellIndex, asBox: true, location: calculateRelativePosition(picture, rectangle) };
      await this.work.run({ text: making, page }, () =>
        tool === 'text' ? this.doOcrScan(rectangle, picture, place) : this.doPictureBoxCutout(rectangle, picture, place),
      );
    } finally {
      // Runs after success, failure and early return alike. It must not come sooner, because
      // recognition and cutout still read the rectangle.
      rectangle.destroy();
    }
  }

  private async doOcrScan(rectangle: Konva.Rect, picture: Konva.Image, place: { page: ContentPage; cellIndex: number }): Promise<void> {
    const transcription = await this.recognise(rectangle, picture);
    const speech = transcription && (await this.speak(transcription));
    // Either no text was found or it couldn't be spoken. Both have been reported by then, and no
    // box has been made.
    if (!speech) return;
    const file = this.ttsService.createTranscriptionFile(speech);
    await this.editorMenuService.addFile({ file, type: 'audio' }, { ...place, transcriptionData: transcription });
    // Relies on addFile having put the new box at the end of the cell, so nothing may be added
    // between the two lines.
    const box = place.page.layout.cells[place.cellIndex].contents.at(-1) as AudioBox;
    // Not awaited, so that the rectangle and the notice about the work go while the dialog is
    // still open. Here true means that turning the text down removes the box again.
    void this.check(box, place.page, transcription, true);
  }

  private async speakTextBelow(box: SpeakingBox): Promise<void> {
    const page = this.session.pageOf(box);
    const region = box.konvaNode;
    // Without its boxes, which would hide the text.
    const surface = box.parentContent?.konvaNode;
    // A box that isn't drawn, or that lies on no drawn picture, has nothing below it to read.
    if (!page || !region || !surface) return;
    await this.work.run({ text: 'Der Text wird gelesen ...', page, content: box }, async () => {
      const transcription = await this.recognise(region, surface);
      // What the box says now may have been recorded: it stays until somebody agrees.
      if (transcription) void this.check(box, page, transcription, false);
    });
  }

  /** Nothing, too, when the editor has closed meanwhile. */
  private async recognise(region: Konva.Node, surface: Konva.Node): Promise<TranscriptionDataRecord | undefined> {
    const text = await this.work.whileOpen(this.ttsService.getOcrScanText(region, surface));
    // The message is shown here, so callers have only to stop when they get undefined.
    if (!text) {
      this.toastService.error('Fehler', 'Es wurde kein Text erkannt!', 5000);
      return undefined;
    }
    return this.ttsService.createTranscription(text);
  }

  private async doPictureBoxCutout(rectangle: Konva.Rect, picture: Konva.Image, place: object): Promise<void> {
    const file = await this.work.whileOpen(this.pictureService.cropIntersectingArea(rectangle, picture, 'Ausschnitt.png'));
    if (file) await this.editorMenuService.addFile({ file, type: 'picture' }, place);
    else this.toastService.error('Fehler', 'Schneiden sie im richtigen Bereich aus', 5000);
  }

  private async mergeAudioBoxes(boxes: readonly AudioBox[]): Promise<void> {
    const page = this.session.currentContentPage();
    if (!page || !boxes.length) return;
    // Checked for the whole selection before anything changes, so one box with a recording stops
    // the merging of the others too.
    if (!boxes.every(({ content }) => this.boxedAudioService.canBeMerged(content))) {
      const detail =
        'Eine der Boxen spielt eine Aufnahme oder Datei, die dabei verloren ginge. Nur Versprachlichungen lassen sich zusammenfügen.';
      return this.toastService.warn('Nicht zusammengefügt', detail, 10_000);
    }
    await this.work.run({ text: 'Die Boxen werden zusammengefügt ...', page, content: boxes[0] }, () => this.mergeSpokenBoxes(boxes, page));
  }

  /** The first one stays. Nothing is merged before the new text could be spoken. */
  private async mergeSpokenBoxes([target, ...others]: readonly AudioBox[], page: ContentPage): Promise<void> {
    // BoxedAudioService.merge writes into its first argument. Working on a copy leaves the real
    // boxes untouched if speaking fails.
    const merged = structuredClone(target.content);
    // The order of the selection is the order of the texts. "Hallo" at x 10 with a width of 20 and
    // "Welt" at x 40 with a width of 30 become "Hallo Welt" at x 10 with a width of 60.
    for (const { content } of others) this.boxedAudioService.merge(merged, content);
    const transcription = merged.audioContent?.transcriptionData;
    const speech = transcription && (await this.speak(transcription, mergingFailures));
    // There was a text but no sound came of it. speak has already passed the error on, and the
    // boxes stay separate.
    if (transcription && !speech) return;
    // Somebody may have deleted them meanwhile.
    if (!this.session.pageOf(target)) return;

    const canvas = this.session.canvasOf(page);
    // Only the place is taken from the copy here. The joined text reaches the box together with
    // its sound, in speakAnew.
    target.content.location = merged.location;
    for (const box of others) this.contentManagementService.removeContent(page, box, canvas);
    // Needs the new location, so it comes after the assignment above.
    this.konvaEventService.refitBox(target);
    if (canvas?.transformer) this.transformerService.selectContent(canvas.transformer, target);
    // Without a text there is no sound to exchange. The update that speakAnew would send has to
    // come from here.
    if (!speech) return this.session.contentUpdate$.next();
    const file = new File([speech], this.ttsService.getFileName(transcription.text), { type: 'audio/mpeg' });
    await this.speakAnew(target, page, file, transcription);
    void this.check(target, page, transcription, false);
  }

  private async speak(transcription: TranscriptionDataRecord, texts?: typeof mergingFailures): Promise<Blob | undefined> {
    try {
      return await this.work.whileOpen(firstValueFrom(this.ttsService.createTTSAudio(transcription)));
    } catch (error) {
      // The error ends here and becomes undefined, so callers need no catch of their own and test
      // the result instead.
      void this.speechFailures.explain(error, texts);
      return undefined;
    }
  }

  private async speakAnew(box: SpeakingBox, page: ContentPage, audio: File, transcription: TranscriptionDataRecord): Promise<void> {
    // The canvas is passed as a function and looked up when it is asked for, since another page
    // may be open by then.
    await this.fileChangeService.changeFile(audio, box, page, (changed) => this.session.canvasOf(changed), transcription);
    this.session.contentUpdate$.next();
  }

  /** Somebody looks over what is to be said. */
  private async check(box: SpeakingBox, page: ContentPage, transcription: TranscriptionDataRecord, isNew: boolean): Promise<void> {
    // Closing the dialog without agreeing emits nothing, and the default makes that undefined
    // instead of an error.
    const spoken = await firstValueFrom<SpokenText, undefined>(this.newMediaService.speak(transcription), { defaultValue: undefined });
    if (spoken) await this.speakAnew(box, page, spoken.audio, spoken.transcription);
    // Nobody wants what was recognised. Merged boxes stay as they are.
    else if (isNew) this.removeBox(box, page);
  }

  private removeBox(box: SpeakingBox, page: ContentPage): void {
    const { session } = this;
    const canvas = session.canvasOf(page);
    this.contentManagementService.removeContent(page, box, canvas);
    if (canvas?.transformer) this.transformerService.deselectAll(canvas.transformer);
    // The removed box may still be selected, and the tools that work on the selection would go on
    // using it.
    session.resetSelectedContents();
    session.contentUpdate$.next();
  }
}

/** In percent of the picture, and no larger than that. */
function calculateRelativePosition(picture: Konva.Image, rectangle: Konva.Rect): LocationRecord {
  const location = locationOnPicture(drawnRectangle(picture), drawnRectangle(rectangle), rectangle.strokeWidth());
  const whole = { x: 0, y: 0, width: 100, height: 100 };
  // Picture and cut are both 100 by 100, so percentages stay as they are and only what sticks out
  // is trimmed: x -10 with a width of 30 becomes x 0 with a width of 20. A rectangle wholly beside
  // the picture gives undefined, and its measured place is used.
  return croppedLocation(location, whole, whole) ?? location;
}
