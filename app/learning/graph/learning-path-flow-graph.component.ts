import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { type PlacedNode, arrowHeads, layoutGraph } from './flow-layout';
import { type FlowParticipant, type SubBox, flowColors, lineHeight, nodeHeight, nodeWidth, subBoxLineHeight } from './flow-nodes';

/** Tell more than colours do: in words, and drawn in 24 by 24. */
const signs = {
  completed: { words: 'geschafft', drawing: 'M5 13l5 5L20 7' },
  locked: { words: 'noch gesperrt', drawing: 'M6 11h12v9H6zM8.5 11V7.5a3.5 3.5 0 0 1 7 0V11' },
};

/**
 * A learning path from top to bottom, drawn anew from its inputs. Participants see how far they have come; staff see who
 * stands where, and press the boxes.
 */
@Component({
  selector: 'learningpath-learning-path-flow-graph',
  imports: [MenuRequestDirective],
  templateUrl: './learning-path-flow-graph.component.html',
  styleUrl: './learning-path-flow-graph.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  // A wide path is moved sideways, also by keys; staff move it with the focus on its boxes.
  host: { '[class.monitoring]': 'monitoringMode()', '[attr.tabindex]': 'monitoringMode() ? null : 0' },
})
export class LearningPathFlowGraphComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly document = inject(DOCUMENT);

  readonly learningPath = input.required<LearningPath>();
  /** Of the participant who looks at it. */
  readonly unitProgresses = input<readonly UnitProgress[]>([]);
  /** Who stands at a unit; 0: has completed the path. */
  readonly participantCounts = input<ReadonlyMap<number, readonly FlowParticipant[]>>(new Map());
  readonly monitoringMode = input(false);
  /** 0: the completion. */
  readonly selectedUnitId = input<number>();

  /** A unit's id, 0 for the completion. */
  readonly nodeClick = output<number>();
  /** The id of the learning path behind the unit. */
  readonly nodeDoubleClick = output<number>();
  readonly nodeContextMenu = output<{ nodeId: number; event: MouseEvent }>();

  /** Below it, names can't be read. */
  protected readonly smallestScale = 0.6;
  protected readonly signs = signs;
  protected readonly arrowHeads = arrowHeads;
  protected readonly nodeWidth = nodeWidth;
  /** Names stand in the upper part of their box, above the boxes of sub-units. */
  protected readonly headMiddle = nodeHeight / 2;
  protected readonly lineHeight = lineHeight;
  protected readonly subBoxLineHeight = subBoxLineHeight;
  protected readonly graph = computed(() =>
    layoutGraph({
      learningPath: this.learningPath(),
      unitProgresses: this.unitProgresses(),
      participantCounts: this.participantCounts(),
      monitoringMode: this.monitoringMode(),
      selectedUnitId: this.selectedUnitId(),
    }),
  );
  private readonly picture = viewChild.required<ElementRef<SVGSVGElement>>('picture');

  constructor() {
    afterRenderEffect(() => {
      const { nodes } = this.graph();
      if (this.monitoringMode()) return;
      const waiting = nodes.filter(({ fill }) => fill === flowColors.inProgress.fill || fill === flowColors.open.fill);
      if (waiting.length) this.scrollToNode(waiting.reduce((highest, node) => (node.y < highest.y ? node : highest)));
    });
  }

  protected signOf({ fill, unitId }: PlacedNode): (typeof signs)[keyof typeof signs] | undefined {
    if (this.monitoringMode()) return undefined;
    // The last box is called "Abgeschlossen".
    if (fill === flowColors.completed.fill) return signs.completed;
    return fill === flowColors.locked.fill && unitId ? signs.locked : undefined;
  }

  /** The first of the lines, so that all of them stand around the middle. */
  protected textStartY(middle: number, lines: readonly string[], height: number): number {
    return middle - ((lines.length - 1) * height) / 2;
  }

  protected subBoxStroke({ selected, completed, hasProgress }: SubBox, node: PlacedNode): string {
    if (selected) return flowColors.selected.stroke;
    if (completed) return flowColors.completed.stroke;
    return hasProgress ? flowColors.inProgress.stroke : node.stroke;
  }

  protected subBoxFill({ completed, hasProgress }: SubBox): string {
    if (completed) return flowColors.completed.fill;
    return hasProgress ? flowColors.inProgress.fill : '#ffffff';
  }

  protected badgeRadius({ length }: readonly FlowParticipant[]): number {
    if (length >= 100) return 22;
    return length >= 10 ? 18 : 14;
  }

  protected participantTooltip(participants: readonly FlowParticipant[]): string {
    return participants.map(({ displayName }) => displayName).join('\n');
  }

  protected onNodeClick(unitId: number): void {
    if (this.monitoringMode()) this.nodeClick.emit(unitId);
  }

  protected onNodeDoubleClick({ learningPathRefId }: PlacedNode): void {
    if (this.monitoringMode() && learningPathRefId !== undefined) this.nodeDoubleClick.emit(learningPathRefId);
  }

  /** The browser's own menu has nothing to say about a box. */
  protected onContextMenuClick(event: MouseEvent, nodeId: number): void {
    event.preventDefault();
    if (this.monitoringMode() && nodeId !== 0) this.nodeContextMenu.emit({ nodeId, event });
  }

  private scrollToNode({ y }: PlacedNode): void {
    const { top, naturalWidth } = this.graph();
    const scale = this.picture().nativeElement.getBoundingClientRect().width / naturalWidth;
    const frame = this.scrollingFrame();
    if (scale && frame) frame.scrollTop = Math.max(0, (y - top) * scale - 48);
  }

  private scrollingFrame(): HTMLElement | undefined {
    const view = this.document.defaultView;
    for (let element = this.element.parentElement; element && view; element = element.parentElement) {
      const scrolls = /auto|scroll/.test(view.getComputedStyle(element).overflowY);
      if (scrolls && element.scrollHeight > element.clientHeight) return element;
    }
    return undefined;
  }
}
