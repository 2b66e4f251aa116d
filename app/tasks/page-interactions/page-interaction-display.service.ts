/*
 * Turns the recorded page interactions into PNG files and saves these one by one or zipped. The
 * boxes and their places come from the contents, the ticks and texts from the interactions, and
 * both meet by box id before drawInteractions paints them. Rendering does not fetch contents
 * itself: they are loaded beforehand, here or by the caller, and handed in. Nothing is kept
 * between calls.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { type Observable, forkJoin, map, of } from 'rxjs';
import { saveFile } from '../../core/media/files/save-file';
import { ZipService } from '../../core/media/files/zip.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import { ModelMapperService } from '../../core/resources/mappers/model-mapper.service';
import type { BoxedContentStyle } from '../../model/boxed-contents/boxed-content-style';
import type { BoxLocation } from '../../model/contents/box-location';
import type { CompositionContent } from '../../model/contents/composition-content';
import type { CompositionContentRecord } from '../../model/mappers/records/composition-content.record';
import type { PageInteraction } from '../../model/tasks/task-result';
import { drawInteractions } from './draw-interactions';

/** Draws what participants ticked and wrote onto the pictures of the pages. */
@Injectable({ providedIn: 'root' })
export class PageInteractionDisplayService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelService = inject(ModelMapperService);
  private readonly pictureService = inject(PictureService);
  private readonly zipService = inject(ZipService);
  private readonly boxedContentStyleResolver = inject(BoxedContentStyleResolver);
  private readonly document = inject(DOCUMENT);

  /** One for each interaction. */
  loadCompositionsForPageInteractions(interactions: readonly PageInteraction[]): Observable<CompositionContent[]> {
    // forkJoin completes without emitting when it gets an empty list, so a subscriber would wait
    // in vain for a result. Otherwise it emits once, in the order of the interactions, and a
    // single failed request fails the whole.
    if (interactions.length === 0) return of([]);
    return forkJoin(
      interactions.map(({ contentReferenceId }) =>
        this.coreHttpService
          .get<CompositionContentRecord>(`contents/${contentReferenceId}`)
          .pipe(map((record) => this.modelService.fromCompositionContentResponse(record))),
      ),
    );
  }

  /**
   * A PNG file for each picture with boxes, in the order of the contents.
   *
   * @param pictures local addresses of pictures that have been loaded already, by their file path
   */
  async renderInteractionImages(
    interactions: readonly PageInteraction[],
    contents: readonly CompositionContent[],
    pictures: ReadonlyMap<string, string> = new Map(),
  ): Promise<Blob[]> {
    // Keyed by box id across all interactions, so a box finds its entry without knowing its page.
    // For a repeated id the last entry counts.
    const ticks = new Map(
      interactions.flatMap(({ checkboxInteractions }) => checkboxInteractions.map(({ checkboxId, checked }) => [checkboxId, checked])),
    );
    const texts = new Map(
      interactions.flatMap(({ inputboxInteractions }) => inputboxInteractions.map(({ inputboxId, text }) => [inputboxId, text])),
    );
    // Filled in the order of the loop, from which saveImages later takes the numbers of its file
    // names.
    const images: Blob[] = [];
    // One after the other: each is as large as its picture.
    for (const { pictureContent, boxedPictureContents, checkboxContents, inputboxContents } of contents.flatMap(
      (content) => content.pictureWithSubContents,
    )) {
      // Without a picture there is nothing to draw on and no size for the percentages, so the
      // result can have fewer entries than there are groups.
      if (!pictureContent) continue;
      // Not caught, unlike the boxed pictures below: if a main picture fails to load, the whole
      // rendering rejects.
      const picture = await this.loadPicture(pictureContent.filePath, pictures);
      const boxes = boxedPictureContents.map(async (box) => {
        // On the page it shows only for as long as it is touched.
        if (box.transparencyMode) return [this.boxOf(box)];
        // The rest tells enough without it.
        const shown = box.pictureContent && (await this.loadPicture(box.pictureContent.filePath, pictures).catch(() => undefined));
        // Lists of one or none let flat() drop what failed: [[a], [], [c]] becomes [a, c].
        return shown ? [{ ...this.boxOf(box), picture: shown }] : [];
      });
      // Promise.all keeps the order of the boxes whichever loads first, so overlapping pictures
      // are painted in the same order each time. A box without an entry counts as not ticked or as
      // empty.
      images.push(
        await drawInteractions(picture, {
          pictures: (await Promise.all(boxes)).flat(),
          checkboxes: checkboxContents.map((box) => ({ ...this.boxOf(box), caption: box.caption, isTicked: !!ticks.get(box.id) })),
          inputboxes: inputboxContents.map((box) => ({ ...this.boxOf(box), text: texts.get(box.id) ?? '' })),
        }),
      );
    }
    return images;
  }

  saveImage(image: Blob, fileName: string): void {
    saveFile(this.document, image, fileName);
  }

  /** Packs them as "1.png", "2.png" and so on. */
  saveImages(images: readonly Blob[], zipFileName: string): Observable<void> {
    const files = images.map((image, index) => new File([image], `${index + 1}.png`, { type: 'image/png' }));
    // Saving happens inside the stream: nothing is saved until somebody subscribes, and a second
    // subscription saves again.
    return this.zipService.zipFiles(files, zipFileName).pipe(map((zip) => saveFile(this.document, zip, zipFileName)));
  }

  /**
   * The location stays in percent, since drawInteractions converts it to pixels. Of the resolved
   * style only the normal state is drawn.
   */
  private boxOf({ location, style }: { location: BoxLocation; style: BoxedContentStyle | null }) {
    return { location, frame: this.boxedContentStyleResolver.resolve(style, null).normal };
  }

  private async loadPicture(filePath: string, pictures: ReadonlyMap<string, string>): Promise<HTMLImageElement> {
    const loaded = pictures.get(filePath);
    // Fetched only when the caller has not supplied an address for this path.
    const address = loaded ?? (await this.pictureService.getPictureUrl(filePath));
    try {
      // The await matters: without it the finally block would revoke the address while the picture
      // is still loading.
      return await this.pictureService.loadAndWait(new Image(), address);
    } finally {
      // Supplied addresses belong to the caller and may be needed again, so only one obtained here
      // is released, also after a failed load.
      if (!loaded) URL.revokeObjectURL(address);
    }
  }
}
