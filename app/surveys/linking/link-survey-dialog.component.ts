/*
 * Picks a survey from a searchable list and gives its place on the page a name, then closes with
 * the id and that name. The selection drives two things: the full survey is loaded for the
 * preview, and its title becomes the proposed name. A typed name takes precedence over the
 * proposal until it is emptied or equals the title. Saving needs a choice, a name, and a pair of
 * both that the panel does not have yet.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { catchError, of } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { injectDialog } from '../../core/dialogs/dialogs';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import type { SurveyReference } from '../../model/contents/survey-reference';
import type { Survey } from '../../model/surveys/survey';
import { searchFor } from '../../model/texts/comparing';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { SurveyPreviewComponent } from './survey-preview.component';

export interface LinkSurveyData {
  /**
   * Needed for the proposal only: the first text on this panel is offered as a name while no
   * survey is chosen.
   */
  panelId: number;
  /** In the pages of the panel. */
  existingLinks: readonly SurveyReference[];
}

/** The service takes no longer ones. */
const NAME_LENGTH = 50;

/** Staff choose the survey that stands on a page, and name the place: the evaluation tells answers apart by it. */
@Component({
  selector: 'frontend-link-survey-dialog',
  imports: [
    DialogFrameComponent,
    FormFieldComponent,
    FormsModule,
    InputText,
    LoadedDirective,
    SearchFieldComponent,
    SurveyPreviewComponent,
    ...staffTable,
  ],
  templateUrl: './link-survey-dialog.component.html',
  styleUrl: './link-survey-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinkSurveyDialogComponent {
  private readonly surveyService = inject(SurveyService);
  private readonly dialog = injectDialog<LinkSurveyData, SurveyReference>('PanelId is missing');

  protected readonly nameLength = NAME_LENGTH;
  protected readonly surveys = rxResource({ stream: () => this.surveyService.getSurveys() });
  protected readonly searchTerm = signal('');
  /**
   * Returns a function, so the search term is prepared once per change and not for each row. It
   * matches against the shown title, so a nameless survey is found under "Umfrage".
   */
  protected readonly isFound = computed(() => {
    const isFound = searchFor(this.searchTerm());
    return (survey: Survey) => isFound(titleOf(survey));
  });
  /**
   * A list, of which only the first entry counts as the choice.
   */
  protected readonly selection = signal<readonly Survey[]>([]);
  private readonly chosen = computed((): Survey | undefined => this.selection()[0]);
  /** With everything that the preview needs. */
  protected readonly survey = rxResource({
    // Without a choice this is undefined, which keeps the resource idle, so no request is sent.
    params: () => this.chosen()?.id,
    stream: ({ params: id }) => this.surveyService.getSurvey(id),
  });

  /** Absent: nobody has typed one, so it follows the choice. */
  private readonly typedName = signal<string | undefined>(undefined);
  /**
   * Undefined until the panel has arrived; the proposal then updates by itself.
   */
  private readonly panel = toSignal(
    inject(PanelService)
      .getById(this.dialog.data.panelId)
      // Logged with the request; then no name is proposed.
      .pipe(catchError(() => of(undefined))),
  );
  /**
   * An empty typed name is kept here, as `??` passes over undefined only. Otherwise the proposal
   * would jump back into the field as soon as somebody clears it to type another.
   */
  protected readonly evaluationName = computed(() => this.typedName() ?? this.proposedName());
  /**
   * Name and survey have to be unique as a pair. If survey 7 is already linked as "Start",
   * choosing 7 with "Start" is refused, while 8 with "Start" or 7 with "Ende" is fine.
   */
  protected readonly hasValidName = computed(() => {
    const [chosen, name] = [this.chosen(), this.evaluationName()];
    return !this.dialog.data.existingLinks.some((link) => link.surveyId === chosen?.id && link.name === name);
  });
  protected readonly canSave = computed(() => !!this.chosen() && !!this.evaluationName() && this.hasValidName());

  protected readonly titleOf = titleOf;

  constructor() {
    // An emptied name follows the next choice again.
    effect(() => {
      // Read only so that the effect runs again on each new choice.
      this.chosen();
      // Untracked, or the effect would also run on typing and undo an emptied name at once.
      untracked(() => this.typedName() === '' && this.typedName.set(undefined));
    });
  }

  /**
   * Typing exactly the title of the chosen survey counts as not having typed, so the name goes on
   * following the selection.
   */
  protected rename(name: string): void {
    const chosen = this.chosen();
    this.typedName.set(chosen && name === titleOf(chosen) ? undefined : name);
  }

  /**
   * Takes the id from the list entry, so it does not have to wait for the preview to load.
   */
  protected link(): void {
    const survey = this.chosen();
    if (survey) this.dialog.close({ surveyId: survey.id, name: this.evaluationName() });
  }

  /** The title of the survey or, before one is chosen, what stands on the tile. */
  private proposedName(): string {
    // Any gap on the way to the first text ends in an empty proposal, which blocks saving until a
    // name is typed. The cut applies to titles and tile texts alike: of 60 characters the first 50
    // are proposed.
    const chosen = this.chosen();
    const text = this.panel()?.panelContentDescriptors[0]?.layoutContent.cells[0]?.content.textContents[0]?.text;
    return (chosen ? titleOf(chosen) : (text ?? '')).slice(0, NAME_LENGTH);
  }
}

function titleOf({ name }: Survey): string {
  return name || 'Umfrage';
}
