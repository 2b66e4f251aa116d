import { Injectable, signal } from '@angular/core';

/** The element that the canvas of the open editor lies in, once the screen has it. */
@Injectable()
export class EditorCanvas {
  readonly stage = signal<HTMLElement | undefined>(undefined);
}
