import { Injectable } from '@angular/core';
import type { TextStyleRecord } from '../model/mappers/records/media.record';

/** How texts look on the canvas. */
@Injectable({ providedIn: 'root' })
export class TextContentService {
  generateFontStyle({ bold, italic }: Pick<TextStyleRecord, 'bold' | 'italic'>): string {
    return [italic && 'italic', bold && 'bold'].filter(Boolean).join(' ') || 'normal';
  }
}
