import { DestroyRef, Directive, ElementRef, Injectable, NgZone, computed, effect, inject, input, untracked } from '@angular/core';
import { map, type Observable, of, switchMap, tap, timer } from 'rxjs';
import type { MediaPoolFile } from '../../model/media-pool/media-pool-entry';
import { MediaPoolThumbnailService } from '../selection/media-pool-thumbnail.service';

/** Milliseconds; who scrolls past a picture doesn't want it. */
const PATIENCE = 100;

/** The pictures of one grid, at addresses within the page. They are the same each time an entry comes into sight. */
@Injectable()
export class ThumbnailAddresses {
  private readonly mediaPoolThumbnailService = inject(MediaPoolThumbnailService);
  private readonly addresses = new Map<string, string>();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.addresses.forEach((address) => URL.revokeObjectURL(address)));
  }

  load(file: MediaPoolFile): Observable<string> {
    const known = this.addresses.get(file.fileGuid);
    if (known) return of(known);
    return timer(PATIENCE).pipe(
      switchMap(() => this.mediaPoolThumbnailService.getThumbnail(file)),
      map((thumbnail) => this.addresses.get(file.fileGuid) ?? URL.createObjectURL(thumbnail)),
      tap((address) => this.addresses.set(file.fileGuid, address)),
    );
  }
}

/** Shows a file's own picture in place of its icon; the icon stays where there is none. */
@Directive({ selector: '[frontendThumbnail]' })
export class ThumbnailDirective {
  readonly file = input.required<MediaPoolFile>({ alias: 'frontendThumbnail' });

  constructor() {
    const addresses = inject(ThumbnailAddresses);
    const zone = inject(NgZone);
    const { style } = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The same place on the screen may get another file.
    const fileGuid = computed(() => this.file().fileGuid);
    effect((onCleanup) => {
      fileGuid();
      // Outside the zone: dozens of arriving pictures must not cause as many checks of the whole page.
      zone.runOutsideAngular(() => {
        const picture$ = addresses.load(untracked(this.file)).pipe(switchMap(whenReadable));
        const loading = picture$.subscribe({
          next: (address) => (style.backgroundImage = `url("${address}")`),
          error: () => undefined,
        });
        onCleanup(() => {
          loading.unsubscribe();
          style.backgroundImage = '';
        });
      });
    });
  }
}

/** Fails for a damaged picture, which would show nothing. */
async function whenReadable(address: string): Promise<string> {
  await Object.assign(new Image(), { src: address }).decode();
  return address;
}
