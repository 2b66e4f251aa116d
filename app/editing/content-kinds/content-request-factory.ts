import { Injectable, inject } from '@angular/core';
import {
  type DefaultFontStyle,
  SystemVariablesService,
  type TextStyleTarget,
} from '../../core/resources/system-variables/system-variables.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { CheckboxContentRequest, LocationRecord } from '../../model/mappers/records/boxed-content.record';
import type { TextContentRecord, TextStyleRecord } from '../../model/mappers/records/media.record';
import { createCheckbox } from './checkbox/checkbox-kind';
import { createTaskStyle } from './shared/task';
import { createText, createTextStyle } from './text/text-kind';

/** Makes the records of new texts, which look as the system's settings say. */
@Injectable({ providedIn: 'root' })
export class ContentRequestFactory {
  private readonly systemVariablesService = inject(SystemVariablesService);
  private readonly fontStyles: { [Target in TextStyleTarget]?: DefaultFontStyle } = {};

  constructor() {
    this.systemVariablesService.textStyleChange$.subscribe(() => this.fetchFontStyle());
  }

  readonly createTaskContentStyle = createTaskStyle;

  /** @param target whose default style the text takes; anything else gives the usual one */
  createTextContentRequest(text?: string, target = 'none'): TextContentRecord {
    return createText(text, this.createTextContentStyleRequest(target));
  }

  createTextContentStyleRequest(target: string): TextStyleRecord {
    return createTextStyle(target === 'panel' || target === 'page' ? this.fontStyles[target] : undefined);
  }

  createCheckboxContentRequest(location?: LocationRecord): CheckboxContentRequest {
    return createCheckbox(location, this.fontStyles.page?.family || undefined);
  }

  /**
   * For whoever begins to edit: a colleague may have changed the styles since. Until there is an answer, and without one, those
   * known before hold, or the usual ones.
   */
  fetchFontStyle(): void {
    for (const target of ['panel', 'page'] as const) {
      this.systemVariablesService.getDefaultFontStyle(target).subscribe({
        next: (style) => (this.fontStyles[target] = style),
        error: loggedWithRequest,
      });
    }
  }
}
