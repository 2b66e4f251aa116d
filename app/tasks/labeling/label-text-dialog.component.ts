import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { AudioService } from '../../core/media/sound/audio.service';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import type { LabelingSuggestion } from '../../model/tasks/labeling-task-content';
import { isSameWord } from '../../model/texts/comparing';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { IconComponent } from '../../shell/icon/icon.component';

/** Pixels of the visible window that the dialog's own bars take, and what its contents need at least. */
const BARS = 150;
const LOWEST = 180;
/** How much of the window people reach from a wheelchair. */
const REACH = 0.6;

/** Where somebody types the word for a field. It stays within what an on-screen keyboard leaves free. */
@Component({
  selector: 'frontend-label-text-dialog',
  imports: [Button, DialogComponent, DialogFrameComponent, IconComponent, InputText],
  templateUrl: './label-text-dialog.component.html',
  styleUrl: './label-text-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LabelTextDialogComponent {
  private readonly audioService = inject(AudioService);

  /** What stands in the field. */
  readonly text = input.required<string>();
  readonly suggestions = input.required<readonly LabelingSuggestion[]>();
  /** Those that no field holds. */
  readonly freeSuggestions = input.required<readonly { suggestion: LabelingSuggestion }[]>();
  /** The new text, without blanks around it. */
  readonly commit = output<string>();
  readonly cancel = output<void>();

  protected readonly value = linkedSignal(() => this.text());
  protected readonly keyboardSafeHeight = signal<number | undefined>(undefined);
  private readonly wheelchairMode = inject(AccessibilityService).wheelchairMode;
  protected readonly height = computed(() => {
    const height = this.keyboardSafeHeight();
    const reach = this.wheelchairMode() ? REACH : 1;
    return height === undefined ? undefined : Math.max(LOWEST, Math.round(height * reach - BARS));
  });
  /** A suggestion that sounds like what was typed. */
  protected readonly readableSuggestion = computed(() => {
    return this.suggestions().find(({ textContent, audioContent }) => audioContent && isSameWord(textContent.text, this.value()));
  });
  /** At the top, away from the keyboard; from a wheelchair people reach only the bottom. */
  protected readonly size = computed(() => {
    const keyboardHeight = Math.max(0, window.innerHeight - (this.keyboardSafeHeight() ?? window.innerHeight));
    const margin = this.wheelchairMode() ? `auto auto calc(${keyboardHeight}px + var(--space-2))` : 'var(--space-2) auto auto';
    return { width: 'min(34rem, 94vw)', margin };
  });

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    const viewport = window.visualViewport;
    if (!viewport) return;
    const follow = () => this.keyboardSafeHeight.set(viewport.height);
    follow();
    for (const event of ['resize', 'scroll']) viewport.addEventListener(event, follow);
    inject(DestroyRef).onDestroy(() => {
      for (const event of ['resize', 'scroll']) viewport.removeEventListener(event, follow);
    });
  }

  protected selectText(): void {
    const field = this.field().nativeElement;
    field.focus();
    field.select();
  }

  protected fillFromSuggestion({ textContent, audioContent }: LabelingSuggestion): void {
    this.fill(textContent.text);
    if (audioContent) void this.audioService.playAudioContent(audioContent);
  }

  protected fill(text: string): void {
    this.value.set(text);
    this.field().nativeElement.focus();
  }

  protected readBackEditorValue(): void {
    const { audioContent } = this.readableSuggestion() ?? {};
    if (audioContent) void this.audioService.playAudioContent(audioContent);
  }
}
