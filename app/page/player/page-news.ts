import { Injectable, inject, signal } from '@angular/core';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { InteractionService } from '../../interaction/interaction.service';
import { PageState } from './page-state';

/** What screen readers say while something happens on the pages. Whoever has the "Sprachassistent" hears that already. */
@Injectable()
export class PageNews {
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly interactionService = inject(InteractionService);
  private readonly state = inject(PageState);
  private readonly news = signal<readonly { text: string }[]>([]);
  /** The latest, if any. Each is an object of its own, since the same words may have to be said again. */
  readonly latest = this.news.asReadonly();
  private readonly speaking = signal(false);
  /** The "Sprachassistent" says something that nothing else says. */
  readonly isSpeaking = this.speaking.asReadonly();

  tell(text: string): void {
    this.news.set(this.accessibilityService.getIsActive() ? [] : [{ text }]);
  }

  /** For what nothing else says. */
  announce(text: string): void {
    this.tell(text);
    void this.speak(text);
  }

  /** Somebody wants to go on, but his answer is missing: says so, and shows where it goes. */
  askForAnswer(): void {
    const displays = this.state.display()?.displays() ?? [];
    const isLocked = displays.some(({ display }) => display.isLocked?.());
    const text = isLocked ? 'Hier hat gerade jemand geantwortet. Warte noch ein bisschen.' : 'Wähle zuerst eine Antwort.';
    this.announce(text);
    if (!isLocked) for (const { display } of displays) display.remind?.();
  }

  async speak(text: string): Promise<void> {
    this.speaking.set(true);
    await this.interactionService.playSound(text);
    this.speaking.set(false);
  }

  /** How an answer did: its sound first, then in words for those who can't read them. A scan waits for both. */
  async tellResult(text: string, playSound: () => Promise<unknown>): Promise<void> {
    this.tell(text);
    this.speaking.set(true);
    try {
      if ((await playSound()) !== 'stopped') await this.interactionService.playSound(text);
    } finally {
      this.speaking.set(false);
    }
  }
}
