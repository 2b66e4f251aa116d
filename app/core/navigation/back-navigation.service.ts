import { Injectable } from '@angular/core';

/** Tells whether it has dealt with the request to go back. */
export type BackHandler = () => boolean;

/** Passes the request to go back, such as a phone's back key, to the screen that opened last. */
@Injectable({ providedIn: 'root' })
export class BackNavigationService {
  private handlers: { handle: BackHandler }[] = [];

  /** The returned function signs off exactly this handler. */
  register(handler: BackHandler): () => void {
    const entry = { handle: handler };
    this.handlers = [...this.handlers, entry];
    return () => (this.handlers = this.handlers.filter((other) => other !== entry));
  }

  back(): boolean {
    return this.handlers.at(-1)?.handle() ?? false;
  }
}
