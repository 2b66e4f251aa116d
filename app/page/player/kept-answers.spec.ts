import { TestBed } from '@angular/core/testing';
import { KeptAnswers } from './kept-answers';
import type { PageRecords } from './page-records';

const records = (): PageRecords[] => [
  { multipleChoiceData: { contentId: 1, selectedAnswers: [] } },
  { labelingTaskData: { contentId: 2, guessedLabelTexts: new Map() } },
];

it('gives answers back after a reload, without their solutions, and to nobody who comes later', () => {
  const reload = () => {
    window.dispatchEvent(new Event('pagehide'));
    vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type: 'reload' } as PerformanceNavigationTiming]);
    TestBed.resetTestingModule();
    return TestBed.inject(KeptAnswers);
  };
  const [choice, labels] = records();
  const leave = TestBed.inject(KeptAnswers).follow(7, [choice, labels]);
  Object.assign(choice.multipleChoiceData!, { selectedAnswers: [2], correctAnswers: [1] });
  labels.labelingTaskData!.guessedLabelTexts.set('9', 'Tasse');

  const again = records().reverse();
  reload().follow(7, again);
  expect(again).toEqual([
    { labelingTaskData: { contentId: 2, guessedLabelTexts: new Map([['9', 'Tasse']]) } },
    { multipleChoiceData: { contentId: 1, selectedAnswers: [2] } },
  ]);
  leave();
});
