import { Injectable, NgZone, effect, inject } from '@angular/core';
import { type Observable, EMPTY, catchError, defer, from, merge, switchMap, timer } from 'rxjs';
import { KeptSounds } from '../../core/media/sound/kept-sounds';
import { SharedPictures } from '../../core/media/pictures/shared-pictures';
import type { CompositionContent } from '../../model/contents/composition-content';
import { picturesIn } from '../../model/contents/pictures-in';
import { cellKinds } from '../../content-display/cell-kinds/cell-kinds';
import { PageState } from './page-state';

/** By then (milliseconds) a page has what it needs itself. */
const PAUSE = 500;

/** Fetches what the next page will show and play, or what follows the last one, while the present one is on the screen. */
@Injectable()
export class NextPage {
  private readonly sharedPictures = inject(SharedPictures);
  private readonly keptSounds = inject(KeptSounds);

  constructor() {
    const state = inject(PageState);
    const zone = inject(NgZone);
    effect((onCleanup) => {
      const cells = state.pages()[state.currentIndex() + 1]?.layoutContent.cells ?? [];
      const parts = cells.flatMap(({ content }) => this.partsOf(content));
      // Already with the first page: whoever hurries through the last one may have lost the network by then.
      if (state.hasTasks()) parts.push(loading(() => import('./page-results.component')));
      const fetching = zone.runOutsideAngular(() =>
        timer(PAUSE)
          .pipe(switchMap(() => merge(...parts)))
          .subscribe(),
      );
      // Handed over, not dropped: by then the page itself has taken its pictures.
      onCleanup(() => zone.runOutsideAngular(() => setTimeout(() => fetching.unsubscribe(), PAUSE)));
    });
  }

  private partsOf(content: CompositionContent): Observable<unknown>[] {
    const parts: Observable<unknown>[] = [
      ...picturesIn(content).map((address) => this.sharedPictures.load(address)),
      ...content.audioContents.map(({ file }) => this.keptSounds.fetch(file)),
      ...cellKinds.filter((kind) => kind.isIn(content)).map((kind) => loading(() => kind.load())),
    ];
    // The page itself says what is missing.
    return parts.map((part) => part.pipe(catchError(() => EMPTY)));
  }
}

function loading(load: () => Promise<unknown>): Observable<unknown> {
  return defer(() => from(load())).pipe(catchError(() => EMPTY));
}
