import { computed, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import type { TtsRequest } from '../../../core/media/sound/tts.service';
import { fromWidgetContentDto, toWidgetContentRequest } from '../../../model/mappers/widget-content.mapper';
import type { WidgetContentRequest } from '../../../model/mappers/records/widget.record';
import { defaultTtsVoice } from '../../../model/options/defaults';
import type { WidgetSpeechSettings } from '../../../model/widgets/widget-settings';

/** What the dialog of a widget is opened with. */
export interface WidgetEditorData<Settings> {
  /** Makes speech to listen to. */
  ttsFn: (request: TtsRequest) => Observable<Blob>;
  /** How the widget speaks; absent for a new one. */
  tts?: WidgetContentRequest['textToSpeech'];
  /** As stored; absent for a new widget. */
  data?: Settings;
  /** Whether to ask how it speaks: widgets on tiles never do. */
  displayTts: boolean;
}

/** How the widget speaks, as its dialog knows it step by step. */
export function editedSpeech({ tts, displayTts }: WidgetEditorData<unknown>) {
  const unasked: WidgetSpeechSettings = { sentencePause: 1000, speechSpeed: 1, voice: defaultTtsVoice };
  const current = signal(tts && displayTts ? fromWidgetContentDto({ textToSpeech: tts }).tts : unasked);
  return {
    current,
    /** What the step begins with, also when somebody comes back to it. */
    previous: computed(() => toWidgetContentRequest({ tts: current() }).textToSpeech),
  };
}
