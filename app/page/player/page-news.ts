import { Injectable, inject, signal } from '@angular/core';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { PageState } from './page-state';

/** What screen readers say while something happens on the pages. Whoever has the "Sprachassistent" hears that already. */
@Injectable()
export class PageNews {
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly state = inject(PageState);
  private readonly news = signal<readonly { text: string }[]>([]);
  /** The latest, if any. Each is an object of its own, since the same words may have to be said again. */
  readonly latest = this.news.asReadonly();

  tell(text: string): void {
    this.news.set(this.accessibilityService.getIsActive() ? [] : [{ text }]);
  }

  /** Somebody wants to go on, but his answer is missing: says so, and shows where it goes. */
  askForAnswer(): void {
    this.tell('Wähle zuerst eine Antwort.');
    for (const { display } of this.state.display()?.displays() ?? []) display.remind?.();
  }
}
