import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Opens the menu of the row or entry that it stands in, for everybody who wouldn't think of a right click. */
@Component({
  selector: 'frontend-menu-button',
  template: `<button type="button" aria-label="Menü" aria-haspopup="menu" title="Menü" (click)="askForMenu($event)">
    <span aria-hidden="true" class="custom-icon-more-horiz"></span>
  </button>`,
  styles: `
    button {
      display: inline-grid;
      place-items: center;
      width: 3rem;
      height: min(2.5rem, var(--row-height, 2.5rem) - 1px);
      padding: 0;
      border: 0;
      border-radius: var(--radius);
      background: none;
      color: var(--dadez-blue);
    }
    button:hover {
      background: var(--dadez-blue-tint);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  // A tree around it would take these keys for its own.
  host: { '(keydown.enter)': '$event.stopPropagation()', '(keydown.space)': '$event.stopPropagation()' },
})
export class MenuButtonComponent {
  protected askForMenu(event: MouseEvent): void {
    const button = event.currentTarget as HTMLElement;
    const { left, bottom } = button.getBoundingClientRect();
    event.stopPropagation(); // a click elsewhere closes menus
    button.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX: left, clientY: bottom }));
  }
}
