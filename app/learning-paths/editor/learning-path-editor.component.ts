/*
 * Keeps the edited learning path in one signal and replaces its value with each step. Graph
 * gestures, menu entries and dialog results end in `change`, which applies a function from the
 * present path to a new one. The drawing, the warnings about contents and the chosen categories
 * are computed from that signal, so the handlers never redraw anything themselves. A dialog
 * answers later through an observable, and its result is applied to the path as it is at that
 * moment, not as it was when the dialog opened. Nothing is stored here: `close` is the way out for
 * the path.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { MenuItem, TreeNode } from 'primeng/api';
import { AutoFocus } from 'primeng/autofocus';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Menu } from 'primeng/menu';
import { TreeSelect } from 'primeng/treeselect';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LearningActionService } from '../../core/resources/learning-paths/learning-action.service';
import { LearningPathEventService } from '../../core/resources/learning-paths/learning-path-event.service';
import { LearningPathIdFactory } from '../../core/resources/learning-paths/learning-path-id-factory';
import type { GraphContextMenuEvent, GraphEdgeEnds, GraphEdgeMove, GraphNode } from '../../editing/graph/graph';
import { findGraphProblem, withProblem } from '../../editing/graph/graph-problem';
import { graphHint } from '../../editing/graph/graph-words';
import { GraphComponent } from '../../editing/graph/graph.component';
import { LearningConditionTypes } from '../../model/learning-paths/learning-condition-types';
import {
  type LearningActionType,
  type LearningPath,
  type LearningPathCategory,
  type LearningUnit,
  NEW_PATH_NAME,
  completionGraphId,
  findActionByGraphId,
  findUnitByGraphId,
} from '../../model/learning-paths/learning-path';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { InfoTagComponent } from '../../staff-kit/info-tag.component';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../../staff-kit/screen/way-back-to-board';
import { ConfirmCancelFooterComponent } from '../../shell/confirm-dialog/confirm-cancel-footer.component';
import { LearningPathEditorDialogService } from './learning-path-editor-dialog.service';
import { LearningPathGraphService } from './learning-path-graph.service';
import { MissingContents } from './missing-contents';
import {
  conditionTypesFor,
  withAction,
  withChangedAction,
  withChangedEvent,
  withChangedUnit,
  withEvent,
  withUnit,
  withoutAction,
  withoutUnit,
} from './path-changes';

/** Staff build a learning path: a graph of units, in which what was done in one opens the next. */
@Component({
  selector: 'learningpath-learning-path-editor',
  imports: [
    AdminScreenComponent,
    AutoFocus,
    Button,
    ConfirmCancelFooterComponent,
    FormFieldComponent,
    FormsModule,
    GraphComponent,
    InfoTagComponent,
    InputText,
    Menu,
    TreeSelect,
  ],
  providers: [MissingContents],
  templateUrl: './learning-path-editor.component.html',
  styleUrl: './learning-path-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathEditorComponent {
  private readonly graphService = inject(LearningPathGraphService);
  private readonly eventService = inject(LearningPathEventService);
  private readonly actionService = inject(LearningActionService);
  private readonly creationService = inject(LearningPathIdFactory);
  private readonly dialogService = inject(LearningPathEditorDialogService);
  private readonly contextMenus = inject(ContextMenus);
  private readonly toastService = inject(ToastService);
  /**
   * Provided by this component, so each open editor has its own instance and begins without
   * results from another path.
   */
  private readonly missingContents = inject(MissingContents);

  readonly heading = input.required<string>();
  /**
   * Being a model, it emits on each update, so a parent that binds it both ways sees edits before
   * they are saved.
   */
  readonly learningpath = model.required<LearningPath>();
  /** The top-level categories. */
  readonly categories = input.required<LearningPathCategory[]>();
  readonly isSaving = input(false);
  /** The path, to be saved; nothing when it shall stay as it was. */
  readonly close = output<LearningPath | undefined>();

  /** What is typed takes the place of words that only hold it. */
  protected readonly isUnnamed = computed(() => this.learningpath().name === NEW_PATH_NAME);
  protected readonly leave = wayBackToBoard();
  protected readonly hint = graphHint('Ziehen Sie eine Linie vom Punkt rechts an einer Einheit zum Punkt links an dem, was danach kommt.');

  /** What is drawn of the path: not its name, which changes with every letter. */
  private readonly drawn = computed(() => this.learningpath(), {
    // Compares by identity. Typing a name copies the path but keeps these three references, so
    // `drawn` stays the same object and neither the graph nor the checks run again. Two rules
    // follow: units and actions must be replaced, not mutated, and the name or categories must not
    // be read from `drawn`, as they may be outdated there.
    equal: (a, b) => a.units === b.units && a.actions === b.actions && a.completion === b.completion,
  });
  protected readonly drawing = computed(() => {
    // A problem in the graph itself comes first; certificates without units are looked for only
    // when there is none. So at most one problem is handed to the view.
    const graph = this.graphService.createGraph(this.drawn());
    return withProblem(graph, findGraphProblem(graph) ?? this.graphService.findEmptyCertificate(this.drawn(), graph));
  });

  /**
   * Reads signals inside `missingContents` too, so the text fills in once the answers arrive. With
   * nothing to report it is an empty string.
   */
  protected readonly deleted = computed(() => namesOf(this.missingContents.deleted(this.drawn().units)));
  protected readonly empty = computed(() => namesOf(this.missingContents.empty(this.drawn().units)));

  protected readonly categoryNodes = computed(() => this.categories().map(toTreeNode));
  /**
   * Picks the nodes out of `categoryNodes` instead of building new ones, so options and selection
   * share their objects. Keys are strings, hence the conversion of the id. A category without a
   * node yields `[]`, which `flatMap` drops.
   */
  protected readonly chosenCategories = computed(() => {
    const nodes = withDescendants(this.categoryNodes());
    return this.learningpath().categories.flatMap(({ id }) => nodes.find(({ key }) => key === String(id)) ?? []);
  });

  protected readonly conditionTypes = LearningConditionTypes.all;
  /**
   * The colours come from the service that paints the boxes, so legend and graph can't drift
   * apart. The initializer needs `graphService`, which therefore has to be declared above.
   */
  protected readonly boxKinds = [
    { name: 'Taste', color: this.graphService.unitColorMap.panel },
    { name: 'Lernpfad', color: this.graphService.unitColorMap.learningpath },
    { name: 'Aktion', color: this.graphService.actionColor },
  ];
  protected readonly actionMenu: MenuItem[] = [
    { label: 'Zertifikat erstellen', icon: 'custom-icon-assignment-turned-in', command: () => this.addAction('create-certificate') },
    { label: 'E-Mail versenden', icon: 'custom-icon-email', command: () => this.addAction('send-mail') },
    { label: 'API-Anfrage', icon: 'custom-icon-api', command: () => this.addAction('http-request') },
  ];

  constructor() {
    // An effect also covers a path that the parent puts in, not just edits made here. Reading
    // `drawn` instead of the model keeps it still while a name is typed.
    effect(() => this.missingContents.check(this.drawn().units));
  }

  /**
   * Merges one level deep: a property given here replaces the former one as a whole.
   */
  protected describe(changes: Partial<LearningPath>): void {
    this.change((path) => ({ ...path, ...changes }));
  }

  /**
   * Takes null for an empty selection and skips nodes that carry no category.
   */
  protected chooseCategories(nodes: TreeNode<LearningPathCategory>[] | null): void {
    this.describe({ categories: (nodes ?? []).flatMap(({ data }) => data ?? []) });
  }

  protected addUnit(): void {
    this.dialogService.addUnit(this.learningpath().id).subscribe((added) => this.change((path) => withUnit(path, added)));
  }

  /**
   * A node wins over an edge; with neither, the menu is opened with an empty list.
   */
  protected onContextMenu({ event, node, edge }: GraphContextMenuEvent): void {
    this.contextMenus.open(event, node ? this.entriesOfNode(node) : edge ? this.entriesOfEdge(edge) : []);
  }

  /** Asks what has to be done, where there is a choice. */
  protected createEdge(edge: GraphEdgeEnds): void {
    // Without a prepared event the line is not added, and the path stays as it is.
    const prepared = this.eventService.prepareCreation(edge, this.learningpath());
    if (!prepared) {
      this.explainRefusal(edge);
      return;
    }
    const { source, unitTarget, actionTarget } = prepared;
    if (source.referenceType === 'learningpath') {
      // The same order of preference picks the type here and the target id below, so the two fit
      // together. A unit target 7 gives 'unit-unlock' with 7; no target at all gives 'completion'
      // with an undefined id.
      const type = actionTarget ? 'trigger-action' : unitTarget ? 'unit-unlock' : 'completion';
      // A unit that stands for a learning path gets the first condition type of its kind without a
      // dialog. The line's context menu can change it afterwards.
      const [completion] = conditionTypesFor(source.referenceType);
      const event = this.creationService.createEvent(type, completion, (actionTarget ?? unitTarget)?.id);
      this.change((path) => withEvent(path, source.id, event));
    } else {
      this.dialogService.createEvent(prepared).subscribe(({ event }) => this.change((path) => withEvent(path, source.id, event)));
    }
  }

  protected moveEdge({ from, to }: GraphEdgeMove): void {
    // Taking away and adding happen in one update, so the path is never seen without the line.
    this.change((path) => this.eventService.moveEvent(from, to, path));
  }

  protected removeEdge(edge: GraphEdgeEnds): void {
    this.change((path) => this.eventService.removeEvent(edge, path));
  }

  protected moveNode(node: GraphNode): void {
    const { id, x, y } = node;
    // The end is no entry in a list but a position on the path itself. For other nodes both
    // services are asked in turn, the second working on the result of the first, because this
    // method doesn't tell units from actions.
    if (id === completionGraphId) this.describe({ completion: { x, y } });
    else this.change((path) => this.actionService.moveAction(node, this.eventService.moveUnit(node, path)));
  }

  /** Whoever has led the last unit to the end before he adds a certificate would else never learn why it can't be. */
  private explainRefusal({ source }: GraphEdgeEnds): void {
    // Asks whether the source already has a line to the end. Only this case gets an explanation;
    // other refusals pass in silence.
    if (!this.eventService.findEvent({ source, target: completionGraphId }, this.learningpath())) return;
    this.toastService.info(
      'Diese Einheit schließt den Lernpfad ab',
      'Löschen Sie die Linie zu „Abgeschlossen“. Ziehen Sie dann die neue Linie, und ganz zum Schluss wieder die zu „Abgeschlossen“.',
      10_000,
    );
  }

  private addAction(type: LearningActionType): void {
    this.dialogService
      .createAction(type, this.learningpath().units)
      .subscribe(({ action }) => this.change((path) => withAction(path, action)));
  }

  private entriesOfNode({ id }: GraphNode): MenuItem[] {
    // Read when the menu opens, to find what was clicked. The commands still change the path of
    // their own time, and removal goes by id, so an older copy of the unit does no harm.
    const path = this.learningpath();
    const unit = findUnitByGraphId(path, id);
    if (unit) {
      // The dialog needs the parts as well, because `withChangedUnit` replaces them all with those
      // that come back.
      const children = path.units.filter(({ parent }) => parent === unit.id);
      return menuFor(
        () =>
          this.dialogService.editUnit(unit, children, path.id).subscribe((edited) => this.change((now) => withChangedUnit(now, edited))),
        () => this.change((now) => withoutUnit(now, unit)),
      );
    }
    const action = findActionByGraphId(path, id);
    // An id that belongs to neither a unit nor an action gets no entries.
    if (!action) return [];
    return menuFor(
      () =>
        this.dialogService
          .editAction(action, path.units)
          .subscribe((edited) => this.change((now) => withChangedAction(now, edited.action))),
      () => this.change((now) => withoutAction(now, action)),
    );
  }

  private entriesOfEdge(edge: GraphEdgeEnds): MenuItem[] {
    const found = this.eventService.findEvent(edge, this.learningpath());
    if (!found) return [];
    // Events are looked up by id within their unit, so the owner is needed beside the event.
    const { unit, event } = found;
    return menuFor(
      () =>
        this.dialogService
          .editEvent(event, unit)
          .subscribe((edited) => this.change((path) => withChangedEvent(path, unit.id, edited.event))),
      () => this.removeEdge(edge),
    );
  }

  /**
   * The functions passed in must return a new object: a signal that gets the same one back
   * notifies nobody.
   */
  private change(changed: (path: LearningPath) => LearningPath): void {
    this.learningpath.update(changed);
  }
}

function namesOf(units: readonly LearningUnit[]): string {
  return units.map(({ name }) => `„${name}“`).join(', ');
}

function menuFor(edit: () => void, remove: () => void): MenuItem[] {
  return [
    { label: 'Bearbeiten', icon: 'custom-icon-edit', command: edit },
    { label: 'Entfernen', icon: 'custom-icon-delete', command: remove },
  ];
}

function toTreeNode(category: LearningPathCategory): TreeNode<LearningPathCategory> {
  return { key: String(category.id), label: category.name, data: category, children: category.subCategories.map(toTreeNode) };
}

/**
 * Puts each node before its descendants: A with the children B and C gives A, B, C. This way a
 * category is found at any depth.
 */
function withDescendants(nodes: readonly TreeNode<LearningPathCategory>[]): TreeNode<LearningPathCategory>[] {
  return nodes.flatMap((node) => [node, ...withDescendants(node.children ?? [])]);
}
