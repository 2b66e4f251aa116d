/*
 * Shows one kind of template as a single large button with its name, its purpose and a picture. A
 * click anywhere on it emits the whole TemplateKind, so the parent needs no lookup. The picture's
 * address is derived from the name, and the image goes away when it can't be loaded.
 */
import { ChangeDetectionStrategy, Component, computed, input, output, signal } from '@angular/core';
import type { TemplateKind } from './template-kinds';

/** A template to choose, with a picture of what it makes. */
@Component({
  selector: 'frontend-panel-template-tile',
  template: `
    <button type="button" (click)="selected.emit(data())">
      <span class="name">{{ data().name }}</span>
      <span class="purpose">{{ data().purpose }}</span>
      @if (hasPicture()) {
        <img alt="" width="300" height="300" [src]="picture()" (error)="hasPicture.set(false)" />
      }
    </button>
  `,
  styles: `
    button {
      display: flex;
      flex-direction: column;
      gap: var(--space);
      width: 100%;
      height: 100%;
      padding: var(--space-2);
      border-radius: var(--radius-tile);
      background: var(--surface);
      box-shadow: var(--shadow);
      text-align: left;
      transition: background var(--motion);
    }
    button:hover {
      background: var(--surface-muted);
    }
    .name {
      font-size: var(--font-size-large);
      font-weight: var(--font-weight-strong);
    }
    .purpose {
      color: var(--text-muted);
    }
    img {
      width: min(100%, 300px);
      height: auto;
      margin: auto auto 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelTemplateTileComponent {
  readonly data = input.required<TemplateKind>();
  readonly selected = output<TemplateKind>();

  /**
   * The name is used unchanged, capitals included: "Diashow" asks for
   * ./assets/panel-templates/Diashow.png.
   */
  protected readonly picture = computed(() => `./assets/panel-templates/${this.data().name}.png`);
  /**
   * Starts as true because only the attempt to load tells whether there is a picture. The error
   * event then removes the image, and name and purpose remain.
   */
  protected readonly hasPicture = signal(true);
}
