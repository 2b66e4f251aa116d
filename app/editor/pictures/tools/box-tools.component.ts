import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { TtsDialogComponent } from '../../../audio/speech/tts-dialog.component';
import { BoxTools } from './box-tools';

/** Merges the selected boxes, and has people look over what was spoken for them. */
@Component({
  selector: 'frontend-box-tools',
  imports: [Button, Tooltip, TtsDialogComponent],
  template: `
    @if (tools.canMerge()) {
      <p-button
        icon="custom-icon-merge"
        severity="secondary"
        pTooltip="Boxen zusammenfügen"
        ariaLabel="Boxen zusammenfügen"
        [loading]="tools.merge.isRunning()"
        [outlined]="true"
        (onClick)="tools.merge.run()"
      />
    }
    <frontend-tts-dialog (ttsAudioApplied)="tools.applyTTS($event)" (closed)="tools.removeNewOcrBox()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxToolsComponent {
  protected readonly tools = inject(BoxTools);
  private readonly ttsDialog = viewChild.required(TtsDialogComponent);

  constructor() {
    this.tools.spokenTexts$.pipe(takeUntilDestroyed()).subscribe(({ text, voice, speed }) => this.ttsDialog().open(text, voice, speed));
  }
}
