import { HttpClient } from '@angular/common/http';
import { Injectable, NgZone, inject } from '@angular/core';
import { map, type Observable, shareReplay } from 'rxjs';
import { outsideZone } from '../../core/platform/browser/outside-zone';
import { untilConnected } from '../../core/platform/http/until-connected';

/** Fetches each icon file once: a board of 200 tiles shows the same few icons hundreds of times. */
@Injectable({ providedIn: 'root' })
export class IconFiles {
  private readonly http = inject(HttpClient);
  private readonly zone = inject(NgZone);
  private readonly drawings = new Map<string, Observable<Element>>();

  /**
   * The drawing is shared: callers show a clone. A button that appears while the network is away gets its icon later; what was
   * refused is asked for again by the next caller.
   */
  load(name: string): Observable<Element> {
    let drawing = this.drawings.get(name);
    if (!drawing) {
      drawing = this.http
        .get(`assets/icons/${encodeURIComponent(name)}.svg`, { responseType: 'text' })
        // Waiting for the network is no work that others would have to wait for.
        .pipe(untilConnected(), map(parseDrawing), outsideZone(this.zone), shareReplay(1));
      this.drawings.set(name, drawing);
    }
    return drawing;
  }
}

function parseDrawing(markup: string): Element {
  const drawing = new DOMParser().parseFromString(markup, 'image/svg+xml').documentElement;
  // Servers of single-page applications answer unknown files with the start page.
  if (drawing.localName !== 'svg') throw new Error('The file holds no drawing');
  return drawing;
}
