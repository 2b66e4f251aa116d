import { ChangeDetectionStrategy, Component, DestroyRef, booleanAttribute, effect, inject, input } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { Button } from 'primeng/button';
import { NavbarComponent } from '../../shell/navbar/navbar.component';

/**
 * The frame of staff screens: the bar with the screen's name, one toolbar, contents that fill the rest and scroll within
 * themselves, and the way out at the lower right. Elements with the attribute `toolbar` stand in the toolbar, those with
 * `footer` at the lower left.
 */
@Component({
  selector: 'frontend-admin-screen',
  imports: [Button, NavbarComponent],
  template: `
    <frontend-navbar [displayBreadcrumb]="aboutBoard()" [logoNavigationFunc]="leave()">
      <h1 navbarTitle>{{ heading() }}</h1>
    </frontend-navbar>
    <div class="admin-toolbar"><ng-content select="[toolbar]" /></div>
    <div class="admin-content"><ng-content /></div>
    <footer>
      <ng-content select="[footer]" />
      @if (!ownButtons() && leave(); as leave) {
        <p-button class="leave" icon="custom-icon-arrow-back" label="Schließen" severity="secondary" [raised]="true" (onClick)="leave()" />
      }
    </footer>
  `,
  styleUrl: './admin-screen.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { 'data-quick': '', '[class.bare-on-phones]': 'bareOnPhones()' },
})
export class AdminScreenComponent {
  readonly heading = input.required<string>();
  /** The screen works on one board: the bar shows where that lies. */
  readonly aboutBoard = input(false, { transform: booleanAttribute });
  /** Leads out of the screen: "Schließen" and the logo call it. See `wayBackToBoard`. */
  readonly leave = input<() => void>();
  /** The footer has buttons of its own, such as "Abbrechen" and "Speichern", in place of "Schließen". */
  readonly ownButtons = input(false, { transform: booleanAttribute });
  /** Gives the contents the bar's place, too, where the window is small. */
  readonly bareOnPhones = input(false, { transform: booleanAttribute });

  constructor() {
    const title = inject(Title);
    const usual = title.getTitle();
    effect(() => title.setTitle(`${this.heading()} – Dadez`));
    inject(DestroyRef).onDestroy(() => title.setTitle(usual));
  }
}
