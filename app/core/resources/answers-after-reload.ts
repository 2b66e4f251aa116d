import type { Injector, Type } from '@angular/core';
import { loadPatiently } from '../platform/load-patiently';

/** Who sends answers that hadn't arrived when somebody reloaded the application, by the name of his memory. */
const senders: Record<string, () => Promise<Type<unknown>>> = {
  unsentAnswers: () => import('./unsent-answers').then((m) => m.UnsentAnswers),
  unsentSurveyAnswers: () => import('./surveys/survey-answer.service').then((m) => m.SurveyAnswerService),
};

/** To be called once somebody is logged in: nobody has to open a page first. */
export function sendAnswersFromBefore(injector: Injector): void {
  for (const [memory, load] of Object.entries(senders)) {
    if (!sessionStorage.getItem(memory)) continue;
    loadPatiently(load)
      .then((sender) => injector.get(sender))
      .catch((error: unknown) => console.error('Answers are sent with the next page', error));
  }
}
