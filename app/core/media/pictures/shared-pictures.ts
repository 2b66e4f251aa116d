import { inject, Injectable, NgZone } from '@angular/core';
import { EMPTY, Observable, ReplaySubject, Subject, catchError, mergeMap, takeUntil, tap } from 'rxjs';
import { HttpService } from '../../platform/http/http.service';

/** Preparing hundreds of requests together would hold up the board that is to show the pictures. */
const REQUESTS_AT_ONCE = 12;

interface SharedPicture {
  users: number;
  /** Bytes; 0 until the picture has arrived. */
  size: number;
  /** Page-local address. Never completes, fails when the request does. */
  readonly url: ReplaySubject<string>;
  release: () => void;
}

/** Bytes of pictures that nobody shows at the moment but that a board people come back to will need. */
const SPARE_BYTES = 64 * 1024 * 1024;

/**
 * Pictures that need the user's credentials, loaded once for all elements that show them. A picture that nobody shows any
 * more stays for a while, so the way back to a board needs no request; one still under way is given up, so that the
 * pictures of the next board needn't wait for it.
 */
@Injectable({ providedIn: 'root' })
export class SharedPictures {
  private readonly httpService = inject(HttpService);
  private readonly zone = inject(NgZone);
  private readonly pictures = new Map<string, SharedPicture>();
  /** Loaded, but not shown by anybody: the longest unused one first. */
  private readonly spare = new Map<string, SharedPicture>();
  private spareBytes = 0;
  private readonly arrivals = new Subject<Observable<unknown>>();

  constructor() {
    this.arrivals.pipe(mergeMap((arrival) => arrival, REQUESTS_AT_ONCE)).subscribe();
  }

  /**
   * Delivers a page-local address and stays open: unsubscribing hands the picture back. Runs outside the Angular zone,
   * because 200 arriving pictures must not cause 200 checks of the whole page.
   */
  load(address: string): Observable<string> {
    return new Observable((subscriber) => {
      const picture = this.take(address);
      const listening = picture.url.subscribe(subscriber);
      return () => {
        listening.unsubscribe();
        picture.users--;
        if (!picture.users) this.handBack(address, picture);
      };
    });
  }

  private take(address: string): SharedPicture {
    const picture = this.pictures.get(address) ?? this.request(address);
    if (this.spare.delete(address)) this.spareBytes -= picture.size;
    picture.users++;
    return picture;
  }

  private request(address: string): SharedPicture {
    const isGivenUp = new ReplaySubject<void>(1);
    const picture: SharedPicture = { users: 0, size: 0, url: new ReplaySubject(1), release: () => isGivenUp.next() };
    this.pictures.set(address, picture);
    const arrival = this.httpService.getBlobResponse(address).pipe(
      tap({
        next: (blob) => {
          const url = URL.createObjectURL(blob);
          picture.size = blob.size;
          picture.release = () => URL.revokeObjectURL(url);
          picture.url.next(url);
        },
        error: (error: unknown) => {
          this.pictures.delete(address);
          picture.url.error(error);
        },
      }),
      catchError(() => EMPTY),
      takeUntil(isGivenUp),
    );
    this.zone.runOutsideAngular(() => this.arrivals.next(arrival));
    return picture;
  }

  private handBack(address: string, picture: SharedPicture): void {
    if (this.pictures.get(address) !== picture) return;
    if (!picture.size) {
      this.drop(address, picture);
      return;
    }
    this.spare.set(address, picture);
    this.spareBytes += picture.size;
    for (const [oldAddress, oldPicture] of this.spare) {
      if (this.spareBytes <= SPARE_BYTES) return;
      this.spare.delete(oldAddress);
      this.spareBytes -= oldPicture.size;
      this.drop(oldAddress, oldPicture);
    }
  }

  private drop(address: string, picture: SharedPicture): void {
    this.pictures.delete(address);
    picture.release();
  }
}
