import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Slider } from 'primeng/slider';
import type { EditorContent } from '../../../model/editor/editor-content';
import { EditorSession } from '../../editor-session';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { FileFieldComponent } from '../shared/file-field.component';

@Component({
  selector: 'frontend-video-row',
  imports: [ContentButtonsComponent, FileFieldComponent, FormsModule, Slider],
  template: `
    <frontend-file-field [content]="content()" />
    <div class="line">
      <span aria-hidden="true">Lautstärke:</span>
      <p-slider
        class="slider"
        ariaLabel="Lautstärke"
        [max]="100"
        [min]="0"
        [ngModel]="volume()"
        [step]="5"
        (ngModelChange)="setVolume($event)"
      />
    </div>
    <frontend-content-buttons [content]="content()" />
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoRowComponent {
  private readonly session = inject(EditorSession);

  readonly content = input.required<EditorContent<'VideoContent'>>();
  protected readonly volume = this.session.asItIsNow(() => Math.round(this.content().content.volume * 100));

  protected setVolume(percent: number): void {
    this.content().content.volume = percent / 100;
    this.session.contentUpdate$.next();
  }
}
