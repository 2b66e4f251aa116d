/*
 * Holds a survey in a signal inside data and passes edits through change, which swaps in a new
 * survey object. The new object makes drawing build the graph again, together with the problem
 * found in it. Lines and boxes are edited in the graph, while questions and settings are edited in
 * dialogs that load on demand and write back only when they return a result. finish brings the
 * survey into line with the branching switch before it emits save.
 */
import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Tooltip } from 'primeng/tooltip';
import { Dialogs } from '../../core/dialogs/dialogs';
import { NavigationService } from '../../core/navigation/navigation.service';
import { createNewQuestionAt, removeQuestion } from '../../core/resources/surveys/survey-drafts';
import { findQuestionByTargetId } from '../../core/resources/surveys/survey-answer-filter';
import type { GraphContextMenuEvent, GraphEdgeEnds, GraphNode } from '../../editing/graph/graph';
import { withProblem } from '../../editing/graph/graph-problem';
import { graphHint } from '../../editing/graph/graph-words';
import { GraphComponent } from '../../editing/graph/graph.component';
import type { Survey, SurveyQuestion } from '../../model/surveys/survey';
import { CheckRowComponent } from '../../staff-kit/check-row.component';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { InfoTagComponent } from '../../staff-kit/info-tag.component';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../../staff-kit/screen/way-back-to-board';
import { ConfirmCancelFooterComponent } from '../../shell/confirm-dialog/confirm-cancel-footer.component';
import type { EditedSurveyQuestion, SurveyQuestionData } from '../question/survey-question-editor-dialog.component';
import {
  MOST_QUESTIONS,
  placeForQuestion,
  withChangedQuestion,
  withEdge,
  withMovedEdge,
  withMovedQuestion,
  withQuestion,
  withoutBranches,
  withoutEdge,
} from './survey-changes';
import type { SurveyEditorData } from './survey-editor-data';
import { isBranchingSurvey, toGraph } from './survey-graph';
import { findProblem } from './survey-problem';

/** Staff build a survey: a graph of questions, in which answers lead on to the next one. */
@Component({
  selector: 'frontend-survey-editor',
  imports: [
    AdminScreenComponent,
    Button,
    CheckRowComponent,
    ConfirmCancelFooterComponent,
    FormsModule,
    GraphComponent,
    InfoTagComponent,
    InputText,
    Tooltip,
  ],
  templateUrl: './survey-editor.component.html',
  styleUrl: './survey-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyEditorComponent {
  private readonly navigationService = inject(NavigationService);
  private readonly dialogs = inject(Dialogs);
  private readonly contextMenus = inject(ContextMenus);

  /**
   * Its survey and files are signals that this component writes to directly, so whoever holds the
   * same object sees an edit at once, before save is emitted.
   */
  readonly data = input.required<SurveyEditorData>();
  /** The survey has been answered: its questions and answers stay where they are. */
  readonly lockOptions = input(false, { transform: booleanAttribute });
  readonly isSaving = input(false);
  readonly save = output<SurveyEditorData>();

  protected readonly leave = wayBackToBoard();
  protected readonly hint = graphHint('Ziehen Sie eine Linie vom Punkt rechts an einer Frage zum Punkt links an der nächsten.');
  protected readonly survey = computed(() => this.data().survey());
  /**
   * A switch of this screen, not a field of the survey. It is worked out from the answers when a
   * survey is opened, and it decides whether lines start at the answers or at the question.
   * Turning it off leaves the survey as it is until finish.
   */
  protected readonly alternativeQuestionsPerAnswer = signal(false);
  /**
   * The problem is looked for in the very graph that is drawn, so it depends on the branching
   * switch as well as on the survey.
   */
  protected readonly drawing = computed(() => {
    const graph = toGraph(this.survey(), this.alternativeQuestionsPerAnswer());
    return withProblem(graph, findProblem(graph));
  });
  /**
   * A template reaches only members of its class, so these imported functions are offered here.
   * Each can be the first argument of onGraphChange.
   */
  protected readonly changes = { withEdge, withMovedEdge, withoutEdge };
  /**
   * Also holds for a survey that already has more questions than the limit.
   */
  protected readonly hasMostQuestions = computed(() => this.survey().questions.length >= MOST_QUESTIONS);

  constructor() {
    effect(() => {
      // Calling data() here is tracked, but its survey is read untracked. The effect therefore
      // runs again when another data object comes in, not after each edit, which would reset the
      // branching switch and could open the question dialog again.
      const survey = untracked(this.data().survey);
      // Opening reads further signals, such as files and lockOptions, on its way to the dialog.
      // Untracked, they don't become triggers of this effect.
      untracked(() => this.open(survey));
    });
  }

  protected rename(name: string): void {
    this.change((survey) => ({ ...survey, name }));
  }

  protected openSettings(): void {
    // The dialog returns a whole survey, not just the changed settings, so set replaces everything
    // the signal held.
    this.dialogs
      .open<{ survey: Survey }>(
        () => import('./survey-settings-editor-dialog.component').then((m) => m.SurveySettingsEditorDialogComponent),
        { header: 'Einstellungen', data: { survey: this.survey() }, width: '36rem' },
      )
      .subscribe(({ survey }) => this.data().survey.set(survey));
  }

  protected addQuestion(): void {
    const { x, y } = placeForQuestion(this.survey());
    // The draft isn't part of the survey until the dialog emits a result; without one the survey
    // stays as it was. The branching switch is read at that moment, not when the dialog opens.
    this.openQuestion(createNewQuestionAt(x, y), (survey, question) =>
      withQuestion(survey, question, this.alternativeQuestionsPerAnswer()),
    );
  }

  protected onContextMenu({ event, node, edge }: GraphContextMenuEvent): void {
    // Node ids are a "q" and the question's id, so the question has to be looked up by that name.
    // A click on a line brings no node and falls through to the edge; with neither, the list of
    // entries is empty.
    const question = node && findQuestionByTargetId(node.id, this.survey().questions);
    this.contextMenus.open(event, question ? this.entriesOf(question) : edge ? this.entriesOfEdge(edge) : []);
  }

  /** Else it springs back. */
  protected onGraphChange<Change>(changed: (survey: Survey, change: Change) => Survey, change: Change): void {
    // When locked, the survey signal isn't touched, so drawing keeps its old value.
    if (!this.lockOptions()) this.change((survey) => changed(survey, change));
  }

  protected moveQuestion(node: GraphNode): void {
    // Doesn't ask for lockOptions: a box can be moved even when lines can't be changed.
    this.change((survey) => withMovedQuestion(survey, node));
  }

  protected finish(): void {
    // With the switch off the drawing shows just the first answer's way for each question, though
    // the others may still differ in the survey. This has to come before the emit, as data carries
    // the survey signal that receivers will read.
    if (!this.alternativeQuestionsPerAnswer()) this.change(withoutBranches);
    this.save.emit(this.data());
  }

  protected cancel(): void {
    this.data().settleChanges();
    void this.navigationService.navigateToSurveyManagment();
  }

  private open(survey: Survey): void {
    this.alternativeQuestionsPerAnswer.set(isBranchingSurvey(survey));
    // A survey with exactly one question leads straight into that question's dialog.
    if (survey.questions.length === 1) this.editQuestion(survey.questions[0]);
  }

  private entriesOf(question: SurveyQuestion): MenuItem[] {
    // Editing stays possible when locked, because the dialog is told about the lock itself.
    // Removing is disabled instead.
    return [
      { label: 'Bearbeiten', icon: 'custom-icon-edit', command: () => this.editQuestion(question) },
      {
        label: 'Entfernen',
        icon: 'custom-icon-delete',
        disabled: this.lockOptions(),
        // Looks for the question by its id in the survey as it is at the click, not as it was when
        // the menu opened.
        command: () => this.change((survey) => removeQuestion(survey, question.id)),
      },
    ];
  }

  private entriesOfEdge(edge: GraphEdgeEnds): MenuItem[] {
    return [
      {
        label: 'Linie entfernen',
        icon: 'custom-icon-delete',
        disabled: this.lockOptions(),
        // Going through onGraphChange checks the lock once more at the click.
        command: () => this.onGraphChange(withoutEdge, edge),
      },
    ];
  }

  private editQuestion(question: SurveyQuestion): void {
    // The dialog works on a deep copy. Otherwise its edits would reach the object in the survey
    // signal even if the dialog were dismissed, and without notifying anything.
    this.openQuestion(structuredClone(question), withChangedQuestion);
  }

  /**
   * Shared by new and existing questions; takeOver decides whether the result is added or replaces
   * a question. Files and the default style are handed over as they are at opening.
   */
  private openQuestion(question: SurveyQuestion, takeOver: (survey: Survey, question: SurveyQuestion) => Survey): void {
    const data: SurveyQuestionData = {
      question,
      files: this.data().files(),
      lockOptions: this.lockOptions(),
      defaultStyle: this.survey().displayStyle,
    };
    this.dialogs
      .open<EditedSurveyQuestion>(
        () => import('../question/survey-question-editor-dialog.component').then((m) => m.SurveyQuestionEditorDialogComponent),
        { header: 'Frage bearbeiten', data, width: '80vw', height: '80vh', maximizable: true },
      )
      .subscribe((edited) => {
        this.data().files.set(edited.files);
        // takeOver gets the survey as it is when the dialog emits, so edits made since it opened
        // aren't overwritten by an older state.
        this.change((survey) => takeOver(survey, edited.question));
      });
  }

  /**
   * The function must return a new object. The survey computed compares by identity, so a survey
   * changed in place would leave the drawing stale.
   */
  private change(changed: (survey: Survey) => Survey): void {
    this.data().survey.update(changed);
  }
}
