import { Injectable, inject } from '@angular/core';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { type ContentPage, createEditorPage } from '../../model/editor/content-page';
import { EditorSession } from '../editor-session';
import { followUpPeriod } from './page-period';

/** What people do with whole pages. The page that an action is about becomes the current one. */
@Injectable()
export class PageActions {
  private readonly session = inject(EditorSession);
  private readonly surveyService = inject(SurveyService);

  onNewPage(): void {
    this.addBehindCurrent(createEditorPage());
  }

  movePageToStart(page: ContentPage): void {
    this.movePage(page, 0);
  }

  movePageToEnd(page: ContentPage): void {
    this.movePage(page, this.session.contentPages().length - 1);
  }

  movePage(page: ContentPage, index: number): void {
    this.session.movePage(page, index);
    this.session.switchPage(page);
  }

  removePageContent(page: ContentPage): void {
    for (const { mainSurvey } of page.layout.cells) this.surveyService.removeLink(mainSurvey?.content);
    this.session.removePage(page);
  }

  /** A page behind one that is shown for a certain time only is shown after that. */
  private addBehindCurrent(page: ContentPage): void {
    page.displayTimeString = followUpPeriod(this.session.currentContentPage()?.displayTimeString);
    this.session.addPage(page);
  }
}
