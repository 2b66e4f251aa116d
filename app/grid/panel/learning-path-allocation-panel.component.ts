/*
 * Shows the name of an allocation's learning path as its whole content and, being OnPush, draws it
 * again when the input gets another object.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { ContextMenu } from 'primeng/contextmenu';
import type { PanelColor } from '../../model/board/panel-color';
import type { LearningPathAllocation } from '../../model/learning-paths/learning-path-allocation';

/** The tile that opens a learning path for a participant. */
@Component({
  selector: 'learningpath-learning-path-allocation-panel',
  template: '{{ allocation().learningPath.name }}',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathAllocationPanelComponent {
  /**
   * The template reads through to learningPath.name, so an allocation without its learning path
   * would break the rendering.
   */
  readonly allocation = input.required<LearningPathAllocation>();
  readonly colorPalette = input.required<PanelColor>();
  readonly contextMenu = input<ContextMenu>();
  readonly readonly = input(false);
  readonly canEdit = input(true);
  readonly removed = output<void>();
}
