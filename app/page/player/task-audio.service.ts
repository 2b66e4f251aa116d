import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { AudioService } from '../../core/media/sound/audio.service';
import type { AudioContent } from '../../model/contents/audio-content';
import type { MultipleChoiceAnswer, MultipleChoiceContent } from '../../model/tasks/multiple-choice-content';

type SpokenItem = MultipleChoiceContent | MultipleChoiceAnswer;

/** Reads a multiple-choice task out: the question, then its answers. */
@Injectable({ providedIn: 'root' })
export class TaskAudioService {
  private readonly audioService = inject(AudioService);

  private queue: { content: SpokenItem; audio: AudioContent }[] = [];
  private readonly playing = new Subject<SpokenItem | undefined>();
  /** The question or answer that is being read; absent at the end. */
  readonly currentlyPlaying$ = this.playing.asObservable();

  /** Resolves when everything has been read, or something else was played or stopped in between. */
  async play(task: MultipleChoiceContent | undefined): Promise<void> {
    if (!task) return;
    this.queue = [task, ...task.answers].flatMap((content) => (content.audioContent ? [{ content, audio: content.audioContent }] : []));
    for (let next = this.queue.shift(); next; next = this.queue.shift()) {
      this.playing.next(next.content);
      try {
        // Whoever touches an answer wants to hear that one, and not the rest after it.
        if ((await this.audioService.playAudioContent(next.audio)) === 'stopped') this.emptyQueue();
      } catch (error) {
        console.error('A part of the task could not be read out', error);
      }
    }
    this.playing.next(undefined);
  }

  /** What plays at the moment plays on. */
  emptyQueue(): void {
    this.queue = [];
  }
}
