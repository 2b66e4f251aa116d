import { ChangeDetectionStrategy, Component, type ElementRef, afterRenderEffect, signal, viewChild } from '@angular/core';

/** A box beside the element that opened it. It stays until that element is clicked again. */
@Component({
  selector: 'frontend-legacy-overlaypanel',
  template: `
    @if (isOpen()) {
      <div #panel animate.leave="leaving"><ng-content /></div>
    }
  `,
  styleUrl: './overlay-panel.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OverlayPanelComponent {
  readonly isOpen = signal(false);
  private readonly panel = viewChild<ElementRef<HTMLElement>>('panel');
  private opener?: Element;

  constructor() {
    afterRenderEffect(() => {
      const panel = this.panel()?.nativeElement;
      if (!panel) return;
      const { left, bottom } = this.opener?.getBoundingClientRect() ?? { left: 0, bottom: 0 };
      panel.style.left = `${Math.min(left, window.innerWidth - panel.offsetWidth)}px`;
      panel.style.top = `${Math.min(bottom, window.innerHeight - panel.offsetHeight)}px`;
    });
  }

  /** Opens the box at the clicked element, or closes it. */
  toggle(event: Event, opener = event.currentTarget): void {
    event.stopPropagation();
    this.opener = opener as Element;
    this.isOpen.update((isOpen) => !isOpen);
  }
}
