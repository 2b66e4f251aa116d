import { Injectable } from '@angular/core';
import type { BoxedAudioContentRecord } from '../../../model/mappers/records/boxed-content.record';

@Injectable({ providedIn: 'root' })
export class BoxedAudioService {
  /** A recording or a chosen file can't be spoken anew together with another text: it would be lost. */
  canBeMerged({ audioContent }: BoxedAudioContentRecord): boolean {
    return !audioContent?.file || !!audioContent.transcriptionData?.text;
  }

  /** Has one box cover both, with the texts of both. Its sound has to be spoken anew. */
  merge(target: BoxedAudioContentRecord, other: BoxedAudioContentRecord): void {
    const [a, b] = [target.location, other.location];
    const [x, y] = [Math.min(a.x, b.x), Math.min(a.y, b.y)];
    const [right, bottom] = [Math.max(a.x + a.width, b.x + b.width), Math.max(a.y + a.height, b.y + b.height)];
    target.location = { x, y, width: right - x, height: bottom - y };

    const [spoken, added] = [target.audioContent?.transcriptionData, other.audioContent?.transcriptionData];
    if (spoken && added && spoken.text.trim() !== added.text.trim()) spoken.text += ` ${added.text}`;
  }
}
