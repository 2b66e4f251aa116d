/*
 * Looks through the pages of the session for two kinds that can go: those whose display period is
 * over for good, and those whose survey no longer exists. Each check gathers its pages, asks once
 * for all of them together and deletes them only after a yes. The checks run in turn, so the
 * second reads a list from which the first has already taken its pages.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { DisplayTimeService } from '../../core/boards/display-time.service';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import type { ContentPage } from '../../model/editor/content-page';
import { EditorSession } from '../editor-session';
import { PageActions } from './page-actions';

/** Offers to clear away pages that nobody will ever see again. One question after the other. */
@Injectable()
export class OutdatedPages {
  private readonly session = inject(EditorSession);
  private readonly pageActions = inject(PageActions);
  private readonly displayTimeService = inject(DisplayTimeService);
  private readonly surveyService = inject(SurveyService);
  private readonly confirmationHelper = inject(ConfirmationHelper);

  async offerToRemove(): Promise<void> {
    await this.checkOldPages();
    await this.checkSurveys();
  }

  private async checkOldPages(): Promise<void> {
    // Gathered before the question and not read again: the number in the question is that of the
    // pages deleted.
    const old = this.session
      .contentPages()
      .filter(({ displayTimeString }) => this.displayTimeService.willNeverBeDisplayedAgain(displayTimeString));
    if (!old.length) return;
    // One old page gives "1 Seite wird ... Soll sie", three give "3 Seiten werden ... Sollen sie".
    const [pages, shall] = old.length > 1 ? ['Seiten werden', 'Sollen'] : ['Seite wird', 'Soll'];
    const question = `${old.length} ${pages} durch ihren Anzeigezeitraum nie wieder angezeigt. ${shall} sie gelöscht werden?`;
    if (await this.ask(question, 'Alte Seiten löschen')) this.remove(old);
  }

  private async checkSurveys(): Promise<void> {
    const ids = this.session.contentPages().flatMap(({ layout }) => layout.cells[0]?.mainSurvey?.content.surveyId ?? []);
    let missing: number[];
    try {
      const answers = await firstValueFrom(this.surveyService.doSurveysExist(ids));
      // Each answer is a pair of survey id and whether it exists; only the ids with a false stay.
      missing = [...answers].filter(([, exists]) => !exists).map(([id]) => id);
    } catch {
      return; // logged with the request; nothing is taken away on a guess
    }
    if (!missing.length) return;
    const surveys = missing.length > 1 ? 'Umfragen sind' : 'Umfrage ist';
    const question = `${missing.length} ${surveys} nicht mehr verfügbar. Sollen die entsprechenden Seiten gelöscht werden?`;
    if (!(await this.ask(question, 'Gelöschte Umfragen löschen'))) return;
    // The pages are read anew after the answer, as the list may have changed while the question
    // was open.
    this.remove(this.session.contentPages().filter((page) => holdsSurvey(page, missing)));
  }

  private remove(pages: readonly ContentPage[]): void {
    for (const page of pages) this.pageActions.removePageContent(page);
    // Comes after the loop, once for all pages.
    this.session.resetSelectedContents();
  }

  private ask(question: string, header: string): Promise<boolean> {
    // A question that closes without an answer counts as a no, where firstValueFrom would
    // otherwise reject.
    return firstValueFrom(this.confirmationHelper.getConfirmation(question, header), { defaultValue: false });
  }
}

function holdsSurvey({ layout }: ContentPage, ids: readonly number[]): boolean {
  return layout.cells.some(({ mainSurvey }) => mainSurvey && ids.includes(mainSurvey.content.surveyId));
}
