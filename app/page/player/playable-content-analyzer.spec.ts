/*
 * Hands the analyzer small made-up pages and checks the flags it returns, one list for widgets and
 * one for tasks.
 */
import { MultipleChoiceAnswer, MultipleChoiceContent } from '../../model/tasks/multiple-choice-content';
import type { WidgetSettings } from '../../model/widgets/widget-settings';
import { aPage } from '../../testing/pages';
import { PlayableContentAnalyzer } from './playable-content-analyzer';

const weather = { weatherSettings: {} } as WidgetSettings;
const clock = (transcriptionTemplate: string) => ({ dateTimeSettings: { typeSettings: { transcriptionTemplate } } }) as WidgetSettings;
/**
 * Neither weather nor date and time: the analyzer passes over such a widget and lets the next one
 * decide, so [nothing, weather] still speaks.
 */
const nothing = {} as WidgetSettings;

it.each([
  { widgets: [], speaks: false },
  { widgets: [nothing, weather], speaks: true },
  { widgets: [clock('  '), weather], speaks: false },
  { widgets: [clock('Es ist {hour} Uhr.')], speaks: true },
])('lets the first widget that shows anything decide whether the page speaks', ({ widgets, speaks }) => {
  const page = aPage(widgets.map((widgetContent) => ({ widgetContent })));
  // The page in front has nothing to say, which shows that each result stays at the index of its
  // page.
  expect(new PlayableContentAnalyzer([aPage(), page]).hasPlayableWidgets).toEqual([false, speaks]);
});

it('finds tasks of which the question or an answer can be heard', () => {
  const audio = { file: 'a', volume: 1, startsAt: 0 };
  const task = (...sounds: (typeof audio | undefined)[]) =>
    new MultipleChoiceContent(
      false,
      sounds.map((sound) => new MultipleChoiceAnswer(true, undefined, undefined, sound)),
      1,
    );
  const pages = [task(undefined), task(undefined, audio)].map((multipleChoiceContent) => aPage([{ multipleChoiceContent }]));
  // Only the first cell is searched for a task, so this one gives false at index 2 although its
  // answer has a sound.
  const inSecondCell = aPage([{}, { multipleChoiceContent: task(audio) }]);
  expect(new PlayableContentAnalyzer([...pages, inSecondCell]).hasPlayableMultipleChoice).toEqual([false, true, false]);
});
