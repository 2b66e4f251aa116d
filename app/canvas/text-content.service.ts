import { Injectable } from '@angular/core';
import type { TextStyleRecord } from '../model/mappers/records/media.record';

/** How texts look on the canvas. */
@Injectable({ providedIn: 'root' })
export class TextContentService {
  /** All that a text's style says about its letters; their size depends on the area. */
  lookOf(style: TextStyleRecord) {
    return {
      fontFamily: style.fontFamily,
      fontStyle: this.generateFontStyle(style),
      textDecoration: style.underline ? 'underline' : '',
      fill: style.color,
    };
  }

  generateFontStyle({ bold, italic }: Pick<TextStyleRecord, 'bold' | 'italic'>): string {
    return [italic && 'italic', bold && 'bold'].filter(Boolean).join(' ') || 'normal';
  }
}
