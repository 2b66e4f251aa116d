/*
 * Shows the seconds for which a page is displayed and lets people type others. Opening the field
 * notes how things stood before, each keystroke writes straight to the page, and leaving the field
 * brings the value within bounds and announces the change. Enter only takes the focus away, so
 * there is a single way to close.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { AutoFocus } from 'primeng/autofocus';
import type { ContentPage } from '../../model/editor/content-page';
import { EditorSession } from '../editor-session';
import { areIntervalsAlike, validateInterval } from './page-intervals';

/** For how long a page is shown. A click on the time makes it a field. */
@Component({
  selector: 'frontend-page-interval',
  imports: [AutoFocus],
  template: `
    @if (isOpen()) {
      <input
        #field
        type="number"
        min="0"
        max="999"
        aria-label="Anzeigedauer in Sekunden"
        [pAutoFocus]="true"
        [value]="contentPage().interval ?? ''"
        (focus)="field.select()"
        (input)="setInterval(field.value)"
        (keydown.enter)="field.blur()"
        (blur)="close()"
      />
    } @else {
      <button type="button" [class.of-panel]="isOfPanel()" (click)="open()">
        <span class="visually-hidden">Anzeigedauer der Seite {{ number() }}: </span>{{ seconds() }} Sek.
      </button>
    }
  `,
  styleUrl: './page-interval.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageIntervalComponent {
  private readonly session = inject(EditorSession);

  readonly contentPage = input.required<ContentPage>();
  /** An interval was entered while all pages had the same one. */
  readonly enteredForAll = output<number>();

  protected readonly isOpen = signal(false);
  /** From 1, for screen readers. */
  protected readonly number = computed(() => this.session.contentPages().indexOf(this.contentPage()) + 1);
  private readonly panelInterval = computed(() => this.session.settings()?.pageInterval ?? 0);
  /** The list may have changed that of every page. */
  private readonly interval = computed(() => (this.session.contentPages(), this.contentPage().interval));
  /**
   * Null and undefined both mean that the page has no interval of its own; 0 is one of its own.
   */
  protected readonly isOfPanel = computed(() => this.interval() == null);
  protected readonly seconds = computed(() => this.interval() ?? this.panelInterval());

  private allIntervalsSame = false;
  private hasTyped = false;

  protected open(): void {
    // Has to be found out before anything is typed: setInterval changes the page at once, and by
    // the time of closing it would differ from the others.
    this.allIntervalsSame = areIntervalsAlike(this.session.contentPages(), this.panelInterval());
    this.hasTyped = false;
    this.isOpen.set(true);
  }

  protected setInterval(text: string): void {
    this.hasTyped = true;
    // Number('') would be 0, so an emptied field is caught first and gives the page back to the
    // panel's interval.
    this.contentPage().interval = text === '' ? undefined : Number(text);
  }

  protected close(): void {
    this.isOpen.set(false);
    // Whoever only opened the field and left it has changed nothing, so nobody is told or asked.
    if (!this.hasTyped) return;
    const page = this.contentPage();
    // Only now, as bounds applied while typing would get in the way: 1200 becomes 999, -3 becomes
    // 0, 2.5 becomes 3.
    page.interval = validateInterval(page.interval);
    this.session.contentUpdate$.next();
    // An emptied field has no number to offer for all pages, whereas 0 is offered.
    if (this.allIntervalsSame && page.interval !== undefined) this.enteredForAll.emit(page.interval);
  }
}
