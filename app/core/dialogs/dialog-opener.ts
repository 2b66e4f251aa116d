import type { Type } from '@angular/core';
import { type Observable, filter } from 'rxjs';
import type { Dialogs } from './dialogs';

/** For small classes that fix component and header of a feature's dialogs. New code asks `Dialogs` itself. */
export class DialogOpener {
  constructor(private readonly dialogs: Dialogs) {}

  /** `width` and `height` are CSS sizes. A dialog closed without a result completes the stream without a value. */
  open<Result>(component: Type<unknown>, header: string, data?: unknown, width?: string, height?: string): Observable<Result> {
    return this.dialogs.open<Result>(async () => component, { header, data, width, height }).pipe(filter(Boolean));
  }
}
