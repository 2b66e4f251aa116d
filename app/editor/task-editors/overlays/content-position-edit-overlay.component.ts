import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import type { ContentStyleRecord } from '../../../model/mappers/records/media.record';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { OverlayBaseComponent } from '../../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../../shell/overlays/overlay-manager';
import type { TaskDraft } from '../task-draft';
import { type PositionKind, isPositionAvailable, positions, setPosition } from './positions';

/** Has the place of a part's picture or text chosen. */
@Component({
  selector: 'frontend-content-position-edit-overlay',
  imports: [Button, OverlayBaseComponent],
  template: `
    <frontend-overlay-base [manager]="manager()">
      <div class="positions" role="group" aria-label="Position">
        @for (position of choice(); track position.name) {
          <p-button
            severity="secondary"
            [ariaLabel]="position.label"
            [label]="position.sign"
            [disabled]="!position.isAvailable"
            [outlined]="!position.isChosen"
            [attr.aria-pressed]="position.isChosen"
            (onClick)="choose(position.name)"
          />
        }
      </div>
    </frontend-overlay-base>
  `,
  styles: `
    .positions {
      display: grid;
      grid-template-columns: repeat(3, auto);
      gap: var(--space-half);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentPositionEditOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  readonly draft = input.required<TaskDraft>();
  readonly contentToEdit = input<TaskMediaRecord>();
  readonly positionToEdit = input.required<PositionKind>();
  /** Of the task, for parts that have none of their own. */
  readonly defaultStyle = input<ContentStyleRecord | null>();
  readonly positionChange = output<void>();

  protected readonly choice = computed(() => {
    this.draft().task();
    const part = this.contentToEdit() ?? {};
    const kind = this.positionToEdit();
    const chosen = part.style?.[kind === 'main' ? 'mainContentPosition' : 'textContentPosition'];
    return positions.map((position) => ({
      ...position,
      isAvailable: isPositionAvailable(position.name, kind, part),
      isChosen: position.name === chosen,
    }));
  });

  protected choose(position: string): void {
    const part = this.contentToEdit();
    if (!part) return;
    setPosition(position, this.positionToEdit(), part, this.defaultStyle());
    this.positionChange.emit();
  }
}
