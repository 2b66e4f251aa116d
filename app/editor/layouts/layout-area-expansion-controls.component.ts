/*
 * Shows the buttons that grow or shrink an area at one side and turns a click into a new place for
 * it. The side decides the order of the buttons, whether they stand in a column or a row, and
 * which edge resized() moves. Nothing is changed here: the two slots that result go to the
 * function in "updateCell".
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { Direction } from '../../model/options/direction';
import { type LayoutEditorArea, type Slot, resized } from './layout-geometry';

/** Two buttons across one edge of an area: the outer one adds a row or column to it, the inner one takes one away. */
@Component({
  selector: 'frontend-layout-area-expansion-controls',
  imports: [Button, Tooltip],
  template: `
    @if (!expandDisabled() || !shrinkDisabled()) {
      @for (button of buttons(); track button.change) {
        <p-button
          [class.hidden]="button.disabled"
          [icon]="button.icon"
          [severity]="button.severity"
          [ariaLabel]="button.label + ' (' + sides[direction()] + ')'"
          [pTooltip]="button.disabled ? undefined : button.label"
          [raised]="true"
          [disabled]="button.disabled"
          (onClick)="resize(button.change)"
        />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
    }
    :host(.upright) {
      flex-direction: column;
    }
    .hidden {
      visibility: hidden;
    }
  `,
  host: { '[class.upright]': 'isUpright()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LayoutAreaExpansionControlsComponent {
  readonly cell = input.required<LayoutEditorArea>();
  /** The side of the area. */
  readonly direction = input.required<Direction>();
  /**
   * One disabled button turns invisible but keeps its space, so the other stays where it was; if
   * both are disabled, neither is rendered.
   */
  readonly expandDisabled = input(false);
  readonly shrinkDisabled = input(false);
  /** Gives the area the place between two slots. */
  readonly updateCell = input.required<(area: LayoutEditorArea, start: Slot, end: Slot) => void>();

  /** An area has the same buttons at each side. */
  protected readonly sides = {
    [Direction.North]: 'oben',
    [Direction.East]: 'rechts',
    [Direction.South]: 'unten',
    [Direction.West]: 'links',
  };
  /**
   * The edges at the top and bottom run across, so buttons on both sides of them must stand one
   * above the other.
   */
  protected readonly isUpright = computed(() => this.direction() === Direction.North || this.direction() === Direction.South);
  protected readonly buttons = computed(() => {
    // "as const" keeps "grow" a literal, which resize() demands as its argument.
    const grow = {
      change: 'grow',
      icon: 'custom-icon-add',
      severity: 'success',
      label: 'Bereich erweitern',
      disabled: this.expandDisabled(),
    } as const;
    const shrink = {
      change: 'shrink',
      icon: 'custom-icon-remove',
      severity: 'danger',
      label: 'Bereich verkleinern',
      disabled: this.shrinkDisabled(),
    } as const;
    // The first button stands at the top or left. That is outside of the area for its north and
    // west sides, but inside for the others, where growing comes second.
    const isOutsideFirst = this.direction() === Direction.North || this.direction() === Direction.West;
    return isOutsideFirst ? [grow, shrink] : [shrink, grow];
  });

  protected resize(change: 'grow' | 'shrink'): void {
    this.updateCell()(this.cell(), ...resized(this.cell(), this.direction(), change));
  }
}
