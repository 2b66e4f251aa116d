import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  ViewEncapsulation,
  afterRenderEffect,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import {
  FCanvasComponent,
  type FCreateConnectionEvent,
  type FDeleteSelectedEvent,
  FFlowModule,
  type FMoveNodesEvent,
  type FReassignConnectionEvent,
  provideFFlow,
  withA11y,
} from '@foblex/flow';
import { ButtonModule } from 'primeng/button';
import { TooltipModule } from 'primeng/tooltip';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { IconComponent } from '../../shell/icon/icon.component';
import { EndWorkerDirective } from './end-worker.directive';
import {
  type Graph,
  type GraphContextMenuEvent,
  type GraphEdge,
  type GraphEdgeEnds,
  type GraphEdgeMove,
  type GraphNode,
  fittingInputs,
} from './graph';
import { graphWords } from './graph-words';

/**
 * Shows a graph and reports what somebody does with it, by mouse, finger or keyboard. The graph belongs to its owner, who
 * hands over a new one after each change; what he doesn't take over springs back.
 */
@Component({
  selector: 'ui-graph',
  imports: [ButtonModule, EndWorkerDirective, FFlowModule, IconComponent, MenuRequestDirective, TooltipModule],
  providers: [provideFFlow(withA11y({ messages: graphWords }))],
  templateUrl: './graph.component.html',
  styleUrl: './graph.component.css',
  // The kit's own elements are styled, too.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GraphComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly canvas = viewChild.required(FCanvasComponent);

  readonly graph = input.required<Graph>();

  readonly createEdge = output<GraphEdgeEnds>();
  readonly moveEdge = output<GraphEdgeMove>();
  readonly removeEdge = output<GraphEdgeEnds>();
  /** The node itself, which has its new place already. */
  readonly moveNode = output<GraphNode>();
  readonly contextMenu = output<GraphContextMenuEvent>();

  /** New ones with each graph, else the kit would leave a box where it was dropped. */
  protected readonly positions = computed(() => this.graph().nodes.map(({ x, y }) => ({ x, y })));
  /** The kit draws the lines of a box that was put back only when something about them has changed. Nobody sees this. */
  protected readonly radius = linkedSignal<Graph, number>({
    source: this.graph,
    computation: (_, previous) => (previous?.value === 8 ? 8.001 : 8),
  });
  protected readonly fittingInputs = computed(() => {
    const graph = this.graph();
    const outputs = graph.nodes.flatMap(({ lines }) => lines.flatMap((line) => line.outputs));
    // To the kit, an empty list means all inputs.
    const orNone = (ids: string[]) => (ids.length ? ids : [' ']);
    return new Map(outputs.map((connector) => [connector, orNone(fittingInputs(graph, connector))]));
  });
  /** What the boxes say, by the ids of their connectors. */
  protected readonly names = computed(() => {
    const connectors = this.graph().nodes.flatMap((node) =>
      node.lines.flatMap(({ inputs, outputs }) => [...inputs, ...outputs].map(({ id }) => [id, this.nameOf(node)] as const)),
    );
    return new Map(connectors);
  });
  protected readonly chosenEdges = signal<readonly string[]>([]);
  /** Before the kit has drawn everything once, it can't say where things are. */
  protected readonly isDrawn = signal(false);
  private shownNodes = new Set<string>();

  constructor() {
    afterRenderEffect(() => {
      const graph = this.graph();
      if (this.isDrawn()) untracked(() => this.showNewNodes(graph));
    });
  }

  protected nameOf({ lines }: GraphNode): string {
    return lines.flatMap(({ texts }) => texts).join(' ');
  }

  protected idOf({ source, target }: GraphEdgeEnds): string {
    return `${source}->${target}`;
  }

  /** Where several edges end at one point, whoever drags their tips means the chosen one. */
  protected isCovered(edge: GraphEdge): boolean {
    const chosen = this.graph().edges.filter((each) => each.target === edge.target && this.chosenEdges().includes(this.idOf(each)));
    return chosen.length > 0 && !chosen.includes(edge);
  }

  protected createConnection({ sourceId, targetId }: FCreateConnectionEvent): void {
    if (targetId !== undefined) this.createEdge.emit({ source: sourceId, target: targetId });
  }

  protected reassignConnection({ previousSourceId: source, previousTargetId, nextTargetId }: FReassignConnectionEvent): void {
    const from = { source, target: previousTargetId };
    if (nextTargetId === undefined) this.removeEdge.emit(from);
    else if (nextTargetId !== previousTargetId) this.moveEdge.emit({ from, to: { source, target: nextTargetId } });
  }

  /** What a drag into empty space does, for the keyboard. */
  protected removeEdges({ connectionIds }: FDeleteSelectedEvent): void {
    const chosen = this.graph().edges.filter((edge) => connectionIds.includes(this.idOf(edge)));
    for (const { source, target } of chosen) this.removeEdge.emit({ source, target });
  }

  protected updateNodePosition({ nodes }: FMoveNodesEvent): void {
    for (const { id, position } of nodes) {
      const node = this.graph().nodes.find((each) => each.id === id);
      if (node) this.moveNode.emit(Object.assign(node, { x: position.x, y: position.y }));
    }
  }

  protected onContextMenu(request: GraphContextMenuEvent): void {
    request.event.preventDefault();
    this.contextMenu.emit(request);
  }

  /** With the keyboard the focus stays on the whole, which only names what is chosen within it. */
  protected passOnKeyboardMenu(event: MouseEvent): void {
    const whole = event.currentTarget as HTMLElement;
    if (event.target !== whole) return;
    event.preventDefault();
    const chosen = document.getElementById(whole.getAttribute('aria-activedescendant') ?? '');
    if (!chosen) return;
    const { left, top } = chosen.getBoundingClientRect();
    chosen.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX: left + 16, clientY: top + 16 }));
  }

  /** Nobody should have to look for a box that was added outside of what is to be seen. */
  private showNewNodes({ nodes }: Graph): void {
    const ids = nodes.map(({ id }) => id);
    const added = ids.filter((id) => !this.shownNodes.has(id));
    this.shownNodes = new Set(ids);
    const view = this.host.getBoundingClientRect();
    const isOutside = (id: string) => {
      const box = this.host.querySelector(`[data-f-node-id="${CSS.escape(id)}"]`)?.getBoundingClientRect();
      return !!box && (box.left < view.left || box.top < view.top || box.right > view.right || box.bottom > view.bottom);
    };
    if (added.some(isOutside)) this.showAll(false);
  }

  protected showAll(animated = true): void {
    const canvas = this.canvas();
    const margin = 96;
    const view = this.host.getBoundingClientRect();
    const boxes = [...this.host.querySelectorAll('.box')].map((box) => box.getBoundingClientRect());
    const extent = (start: 'left' | 'top', end: 'right' | 'bottom') =>
      (Math.max(...boxes.map((box) => box[end])) - Math.min(...boxes.map((box) => box[start]))) / canvas.getScale();
    // Few boxes needn't fill the screen.
    const areFew = extent('left', 'right') + margin < view.width && extent('top', 'bottom') + margin < view.height;
    if (areFew) canvas.resetScaleAndCenter(animated);
    else canvas.fitToScreen({ x: margin, y: margin }, animated);
  }
}
