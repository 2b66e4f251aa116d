import { DestroyRef, Directive, ElementRef, inject, Injectable, input, NgZone, type OnInit } from '@angular/core';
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
export class ThumbnailDirective implements OnInit {
  private readonly addresses = inject(ThumbnailAddresses);
  private readonly zone = inject(NgZone);
  private readonly destroyRef = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly file = input.required<MediaPoolFile>({ alias: 'frontendThumbnail' });

  ngOnInit(): void {
    // Outside the zone: dozens of arriving pictures must not cause as many checks of the whole page.
    this.zone.runOutsideAngular(() => {
      const loading = this.addresses.load(this.file()).subscribe({
        next: (address) => (this.element.style.backgroundImage = `url("${address}")`),
        error: () => undefined,
      });
      this.destroyRef.onDestroy(() => loading.unsubscribe());
    });
  }
}
