import { Injectable, signal } from '@angular/core';
import { hasEnding } from '../../audio/recorder/recording-format';

export const DEFAULT_PHOTO_NAME = 'Aufnahme.png';

/** A typed name with an ending is used as it is. */
export function photoName(typedName: string): string {
  if (!typedName) return DEFAULT_PHOTO_NAME;
  return hasEnding(typedName) ? typedName : `${typedName}.png`;
}

/** What people have typed last: they often take several photos of one thing. */
@Injectable({ providedIn: 'root' })
export class TypedPhotoName {
  readonly text = signal('');
}
