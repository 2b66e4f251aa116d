import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { WidgetSettings } from '../../model/widgets/widget-settings';
import { canSpeak } from '../../widgets/date-time/date-time-options';

/** Knows for every page, by its index, whether its play button can read out a task or a widget. */
export class PlayableContentAnalyzer {
  readonly hasPlayableMultipleChoice: readonly boolean[];
  readonly hasPlayableWidgets: readonly boolean[];

  constructor(pages: readonly PanelContentDescriptor[]) {
    this.hasPlayableMultipleChoice = pages.map(({ layoutContent }) => {
      const task = layoutContent.cells[0]?.content.multipleChoiceContent;
      return !!task && [task, ...task.answers].some(({ audioContent }) => audioContent);
    });
    this.hasPlayableWidgets = pages.map(({ layoutContent }) =>
      canAnySpeak(layoutContent.cells.flatMap(({ content }) => content.widgetContent ?? [])),
    );
  }
}

/** The first widget that shows anything speaks for all. */
function canAnySpeak(widgets: readonly WidgetSettings[]): boolean {
  const first = widgets.find(({ weatherSettings, dateTimeSettings }) => weatherSettings ?? dateTimeSettings);
  return !!first && (!!first.weatherSettings || canSpeak(first.dateTimeSettings?.typeSettings.transcriptionTemplate ?? ''));
}
