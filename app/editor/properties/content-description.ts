/*
 * Turns a content into the labelled lines that its row shows, each with the dialog that edits it,
 * if there is one. It only reads, except that a rename function writes into the record when it is
 * called later. Kinds without a case give no lines.
 */
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type { DialogName } from './content-dialogs';
import { getFileName } from './file-names';

interface DescriptionLine {
  label: string;
  text: string;
  /** In which it is edited, if it can be. */
  dialog?: DialogName;
  /** Where the text can be written in the row itself. */
  rename?: (text: string) => void;
}

/** What the rows of those kinds say that are edited in a dialog. */
export function describeContent(content: EditorContent, page: ContentPage | undefined): DescriptionLine[] {
  // Both are taken in one const declaration, so that the switch on type also narrows record.
  const { type, content: record } = content;
  switch (type) {
    case 'WebContent':
      // Gives two lines, one or none: address and file each have their own dialog. Without a page
      // the file's name stays empty.
      return [
        ...(record.url ? [{ label: 'URL:', text: record.url, dialog: 'WebContent' as const }] : []),
        ...(record.file ? [{ label: 'Datei:', text: page ? getFileName(page, content) : '', dialog: 'HtmlContent' as const }] : []),
      ];
    case 'GameContent':
      return [{ label: 'Spiel:', text: record.name, dialog: type }];
    case 'ListContent':
      return [{ label: 'Liste:', text: record.name, dialog: type }];
    case 'SurveyContent':
      return [{ label: 'Name:', text: record.name }];
    case 'YouTubeContent':
      return [{ label: 'VideoId:', text: record.videoId, dialog: 'clip' }];
    case 'MultipleChoiceContent':
      return [{ label: 'Frage:', text: record.textContent?.text ?? '', dialog: type }];
    case 'H5pTaskContent':
      return [{ label: 'Titel:', text: record.textContent?.text ?? '', dialog: type }];
    case 'CategoryAssignmentTaskContent': {
      const { textContent } = record;
      // Writes into the record itself and tells nobody, so the caller has to announce the change.
      // Without a text there is nothing to rename.
      const rename = textContent ? (text: string) => void (textContent.text = text) : undefined;
      return [{ label: 'Name:', text: textContent?.text ?? '', dialog: type, rename }];
    }
    case 'OrderingTaskContent':
    case 'SpotTheErrorsTaskContent':
    case 'LabelingTaskContent':
      return [{ label: 'Aufgabenstellung:', text: record.textContent?.text ?? '', dialog: type }];
    case 'OpenEndedQuestionTaskContent': {
      // The empty object covers a task without questions. An empty text counts as missing, too:
      // question "" and answer "Name?" give "Name?", and two empty ones give "Freitext".
      const { question, answer } = record.questions[0] ?? {};
      return [{ label: 'Aufgabenstellung:', text: question?.textContent?.text || answer?.textContent?.text || 'Freitext', dialog: type }];
    }
    default:
      return [];
  }
}
