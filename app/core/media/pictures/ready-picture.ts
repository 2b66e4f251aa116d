import { Observable } from 'rxjs';

/**
 * Loads a picture into an element that is never shown. As long as somebody holds it, the browser keeps the picture, and
 * every other element with the same address shows it in its first frame. That goes for elements that ask in the same way:
 * they need `crossorigin="anonymous"`, too. Fails when what arrives is no picture.
 */
export function loadReadyPicture(address: string): Observable<HTMLImageElement> {
  return new Observable((subscriber) => {
    const picture = new Image();
    picture.crossOrigin = 'anonymous';
    picture.onload = () => {
      subscriber.next(picture);
      subscriber.complete();
    };
    picture.onerror = () => subscriber.error(new Error(`No picture came from ${address}`));
    picture.src = address;
    return () => {
      picture.onload = picture.onerror = null;
      if (!picture.complete) picture.src = ''; // ends the request
    };
  });
}

/** A drawing takes up this much at least (bytes), however small its file is: the browser keeps it as a page of its own. */
const LEAST_ROOM = 200_000;

/** Bytes that the browser needs to keep a picture, roughly. */
export function roomFor({ naturalWidth, naturalHeight }: HTMLImageElement): number {
  return Math.max(LEAST_ROOM, (naturalWidth * naturalHeight) / 4);
}
