/*
 * Loads, creates, renames and deletes the image sets of the type a subclass names. Default sets
 * are fetched as single assets and stored ones unpacked from a zip; both paths yield one blob for
 * each slot, in the order of the slots. These become object URLs inside a SharedImageSet, which
 * widgets share through the cache and hold with show and hide. Creating goes the other way and
 * packs the pictures into a zip for the server.
 */
import { inject } from '@angular/core';
import { Observable, catchError, defer, forkJoin, from, map, switchMap } from 'rxjs';
import { KeyCache } from '../../core/platform/cache/key-cache';
import { HttpService } from '../../core/platform/http/http.service';
import type { ImageSetRecord } from '../../model/mappers/records/image-set.record';
import type { BlobSet, ImageEntry, ImageSet, ImageSetOption } from './image-set';
import { ImageSetRestService } from './image-set-rest.service';
import { type ImageSetType, type ImageSetTypeName, imageSetTypes } from './image-set-types';
import { SharedImageSet } from './shared-image-set';
import { ZipArchiveService } from './zip-archive.service';

/** The image sets of one kind of widget: those that come with the application, and those that staff made. */
export abstract class ImageSetLoader {
  private readonly restService = inject(ImageSetRestService);
  private readonly zipArchiveService = inject(ZipArchiveService);
  private readonly httpService = inject(HttpService);
  private readonly type: ImageSetType;
  /**
   * Leaving the cache ends only the cache's own hold: a set that a widget still shows keeps its
   * addresses until that widget unsubscribes.
   */
  private readonly cache = new KeyCache<string, SharedImageSet>(60, (set) => set.leaveCache());

  protected constructor(private readonly typeName: ImageSetTypeName) {
    this.type = imageSetTypes[typeName];
  }

  get slots(): ImageSetType['slots'] {
    return this.type.slots;
  }

  get defaultSets(): ImageSetType['defaultSets'] {
    return this.type.defaultSets;
  }

  getAvailableSets(): Observable<ImageSetRecord[]> {
    return this.restService.getAvailableSets(this.typeName);
  }

  createSet(name: string, images: readonly ImageEntry[]): Observable<ImageSetRecord> {
    // Packing starts with the subscription, and again for each further one.
    return defer(() => this.pack(name, images)).pipe(switchMap((zip) => this.restService.createImageSet(zip, this.typeName)));
  }

  updateName(id: number, name: string): Observable<void> {
    return this.restService.updateSet(this.typeName, id, { name });
  }

  deleteSet(id: number, toRecycleBin = true): Observable<void> {
    return this.restService.deleteSet(this.typeName, id, toRecycleBin);
  }

  /**
   * Delivers the set's pictures once, or those of the first default set where it can't be had. The stream stays open:
   * unsubscribe when the pictures are no longer shown, and not before, since their addresses may then end.
   */
  loadImageset(setId: string): Observable<ImageSet> {
    return new Observable((subscriber) => {
      let shown: SharedImageSet | undefined;
      // Completion of the inner stream isn't passed on, which is what leaves the outer one open
      // after the pictures have come.
      const loading = this.cache.getByKey(setId, this.load(setId)).subscribe({
        next: (set) => {
          shown = set;
          // Takes hold of the set before its addresses are handed out, so they are already secured
          // when the subscriber uses them.
          set.show();
          subscriber.next(set.pictures);
        },
        error: (error: unknown) => subscriber.error(error),
      });
      return () => {
        loading.unsubscribe();
        // Whoever leaves before the set has arrived never called show, so there is nothing to
        // hide.
        shown?.hide();
      };
    });
  }

  /** The first default set, as a start for a new one. Its addresses belong to the caller. */
  fetchDefaultBlobs(): Observable<BlobSet> {
    // Goes past the cache, so each call makes addresses that no widget shares and that only the
    // caller can revoke.
    return this.fetchPictures(this.defaultSets[0].value).pipe(
      map((blobs) => this.eachSlot((_, index) => ({ blob: blobs[index]!, url: URL.createObjectURL(blobs[index]!) }))),
    );
  }

  private load(setId: string): Observable<SharedImageSet> {
    const [fallback] = this.defaultSets;
    // Any failure of a stored set, be it the download, the unpacking or a single missing picture,
    // leads to the complete first default set, so the two are never mixed. A default set that
    // can't be fetched has no such fallback, and its error reaches the subscriber.
    const pictures = this.defaultSets.some(({ value }) => value === setId)
      ? this.fetchPictures(setId)
      : this.loadStored(setId).pipe(catchError(() => this.fetchPictures(fallback.value)));
    // Addresses are made only when all the blobs are there, so a failure before that leaves none
    // to revoke.
    return pictures.pipe(map((blobs) => new SharedImageSet(this.eachSlot((_, index) => URL.createObjectURL(blobs[index]!)))));
  }

  private loadStored(setId: string): Observable<Blob[]> {
    return this.restService.loadImageSet(setId).pipe(
      switchMap((zip) => {
        // Thrown inside the operator, this becomes an error of the stream, which load answers with
        // the default pictures.
        if (!zip) throw new Error('Cannot load image set');
        return from(this.zipArchiveService.loadExisting(zip));
      }),
      map((archive) =>
        this.slots.map(({ value }) => {
          const picture = this.zipArchiveService.readBlob(archive, `${value}.webp`);
          if (!picture) throw new Error(`Missing Image in set: ${value}.webp cannot be found`);
          // Slicing from start to end keeps the bytes and sets the type, which the object URL then
          // reports to the browser.
          return picture.slice(0, picture.size, 'image/webp');
        }),
      ),
    );
  }

  private fetchPictures(setId: string): Observable<Blob[]> {
    const folder = `./assets/imagesets/${this.type.folder}/${setId}`;
    // forkJoin waits for all the pictures, keeps the order of the slots whichever answer comes
    // first, and fails if one of them fails. The callers rely on that order when they find a blob
    // by the index of its slot.
    return forkJoin(this.slots.map(({ value }) => this.httpService.getBlobResponse(`${folder}/${value}.png`)));
  }

  /**
   * Builds a record keyed by slot: for 1_spring and 2_summer it calls make with index 0 and 1 and
   * stores the results under these names.
   */
  private eachSlot<T>(make: (slot: string, index: number) => T): Record<string, T> {
    return Object.fromEntries(this.slots.map(({ value }, index) => [value, make(value, index)]));
  }

  private pack(name: string, images: readonly ImageEntry[]): Promise<Blob> {
    const archive = this.zipArchiveService.create();
    // The entry is named after the slot and not the file: photo.JPG chosen for 1_spring is stored
    // as 1_spring.JPG.
    for (const { subject, image } of images) this.zipArchiveService.write(archive, `${subject.value}.${extensionOf(image)}`, image);
    this.zipArchiveService.write(archive, 'name.txt', name);
    return this.zipArchiveService.toBlob(archive);
  }
}

/** The pictures that come with the application are no files, but PNG bytes. */
function extensionOf(image: Blob): string {
  // For 'frühling.JPG' the dot is at 8, so the slice from 9 gives 'JPG'. Without a dot lastIndexOf
  // gives -1, and the slice from 0 is the whole name.
  return image instanceof File ? image.name.slice(image.name.lastIndexOf('.') + 1) : 'png';
}

/** The sets as a widget's editor offers them. */
export function imageSetOptions(loader: ImageSetLoader, stored: readonly ImageSetRecord[]): ImageSetOption[] {
  // A stored set is offered by its document guid and not its numeric id, because loadImageset
  // looks sets up by the guid.
  return [...loader.defaultSets, ...stored.map(({ data }) => ({ description: data.name, value: data.documentGuid }))];
}
