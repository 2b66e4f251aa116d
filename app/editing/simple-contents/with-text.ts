import { followTyping } from '../../core/media/sound/speech-renewal';
import type { QuestionContent } from '../../model/contents/question-content';
import type { TextContent } from '../../model/contents/text-content';

/** The panel with another text, or without one. Speech that says the text follows it. */
export function withText(content: QuestionContent, textContent: TextContent | undefined): QuestionContent {
  if (content.audioContent) followTyping(content.audioContent, content.textContent?.text, textContent?.text ?? '');
  return { ...content, textContent };
}
