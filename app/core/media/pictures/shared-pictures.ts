import { inject, Injectable, NgZone } from '@angular/core';
import { EMPTY, Observable, ReplaySubject, Subject, catchError, map, mergeMap, switchMap, takeUntil, tap, timeout } from 'rxjs';
import { HttpService } from '../../platform/http/http.service';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import type { Size } from '../../../model/size';
import { localAddress } from './local-address';
import { loadReadyPicture, roomFor } from './ready-picture';

/** Preparing hundreds of requests together would hold up the board that is to show the pictures. */
const REQUESTS_AT_ONCE = 12;

/** Bytes for pictures that nobody shows at the moment but that the next board, or one that people come back to, will need. */
const SPARE_BYTES = 96 * 1024 * 1024;

/** Milliseconds that a terminal waits for a picture: a service that never answers must not keep its connections busy. */
const PATIENCE = 60_000;

interface SharedPicture {
  users: number;
  /** Absent until it has arrived. */
  picture?: HTMLImageElement;
  /** Bytes that it takes up. */
  room: number;
  /** Never completes, fails when there is no picture to be had. */
  readonly arrived: ReplaySubject<HTMLImageElement>;
  readonly isGivenUp: ReplaySubject<void>;
}

/**
 * Pictures that need the user's credentials, loaded once for all elements that show them. A picture that nobody shows any
 * more stays for a while, so the way back to a board needs no request; one still under way is given up, so that the
 * pictures of the next board needn't wait for it.
 */
@Injectable({ providedIn: 'root' })
export class SharedPictures {
  private readonly httpService = inject(HttpService);
  private readonly zone = inject(NgZone);
  /** A terminal's requests carry no token: there the browser loads pictures by itself, which costs a third. */
  private readonly needsToken = !inject(DesktopShellService).isDesktopShell;
  private readonly pictures = new Map<string, SharedPicture>();
  /** Loaded, but not shown by anybody: the longest unused one first. */
  private readonly spare = new Map<string, SharedPicture>();
  private spareBytes = 0;
  private readonly arrivals = new Subject<Observable<unknown>>();

  constructor() {
    this.arrivals.pipe(mergeMap((arrival) => arrival, REQUESTS_AT_ONCE)).subscribe();
  }

  /**
   * Delivers an address for elements with `crossorigin="anonymous"`, which show the picture at once, and stays open:
   * unsubscribing hands the picture back. Runs outside the Angular zone, because 200 arriving pictures must not cause 200
   * checks of the whole page.
   */
  load(address: string): Observable<string> {
    return this.loadElement(address).pipe(map(({ src }) => src));
  }

  /** The same for a canvas, which can draw the kept picture itself: at once, when it has been shown before. */
  loadElement(address: string): Observable<HTMLImageElement> {
    return new Observable((subscriber) => {
      const shared = this.take(address);
      const listening = shared.arrived.subscribe(subscriber);
      return () => {
        listening.unsubscribe();
        shared.users--;
        if (!shared.users) this.handBack(address, shared);
      };
    });
  }

  /** Whether the picture has arrived and is still kept. */
  has(address: string): boolean {
    return !!this.pictures.get(address)?.picture;
  }

  /** The own size of a picture that is shown: where it stands, WebKit gives drawings (SVG) the size of their place. */
  sizeOf(address: string): Size | undefined {
    const picture = this.pictures.get(address)?.picture;
    return picture && { width: picture.naturalWidth, height: picture.naturalHeight };
  }

  private take(address: string): SharedPicture {
    const shared = this.pictures.get(address) ?? this.request(address);
    if (this.spare.delete(address)) this.spareBytes -= shared.room;
    shared.users++;
    return shared;
  }

  private request(address: string): SharedPicture {
    const shared: SharedPicture = { users: 0, room: 0, arrived: new ReplaySubject(1), isGivenUp: new ReplaySubject(1) };
    this.pictures.set(address, shared);
    const arrival = this.fetch(address).pipe(
      tap({
        next: (picture) => {
          shared.picture = picture;
          shared.room = roomFor(picture);
          shared.arrived.next(picture);
        },
        // Not kept, so that the next one who needs it asks again: a service under repair may answer with a page.
        error: (error: unknown) => {
          this.pictures.delete(address);
          shared.arrived.error(error);
        },
      }),
      catchError(() => EMPTY),
      takeUntil(shared.isGivenUp),
    );
    this.zone.runOutsideAngular(() => this.arrivals.next(arrival));
    return shared;
  }

  private fetch(address: string): Observable<HTMLImageElement> {
    if (!this.needsToken) return loadReadyPicture(address).pipe(timeout(PATIENCE));
    return this.httpService.getBytes(address).pipe(
      switchMap(({ body, headers }) => {
        const url = localAddress(body ?? new ArrayBuffer(), headers.get('content-type') ?? '');
        const free = () => URL.revokeObjectURL(url);
        return loadReadyPicture(url).pipe(tap({ error: free, unsubscribe: free }));
      }),
    );
  }

  private handBack(address: string, shared: SharedPicture): void {
    if (this.pictures.get(address) !== shared) return;
    if (!shared.picture) {
      this.drop(address, shared);
      return;
    }
    this.spare.set(address, shared);
    this.spareBytes += shared.room;
    for (const [oldAddress, old] of this.spare) {
      if (this.spareBytes <= SPARE_BYTES) return;
      this.spare.delete(oldAddress);
      this.spareBytes -= old.room;
      this.drop(oldAddress, old);
    }
  }

  private drop(address: string, { isGivenUp, picture }: SharedPicture): void {
    this.pictures.delete(address);
    isGivenUp.next();
    if (picture) URL.revokeObjectURL(picture.src);
  }
}
