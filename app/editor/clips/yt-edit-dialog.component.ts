/*
 * Takes the link of a clip and the choices of how it plays, and closes with a new record made from
 * them. The clip handed in, or a freshly made one, only supplies the starting values of the
 * signals. The template and the option lists work on these signals, and apply reads them all at
 * the end. Until then nothing is written to the clip, so a dialog that isn't confirmed leaves it
 * as it was.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { YtService } from '../../audio/yt.service';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { YouTubeContentRecord } from '../../model/mappers/records/media.record';
import { LanguageOptions } from '../../model/options/language-options';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { createClip } from '../../editing/content-kinds/you-tube/you-tube-kind';
import type { ContentDialogData } from '../properties/content-dialogs';
import { ClipLinkComponent } from '../../editing/clips/clip-link.component';
import { type ClipOption, ClipOptionsComponent } from '../../editing/clips/clip-options.component';

/** Makes or changes a clip of the video platform that fills its area. */
@Component({
  selector: 'frontend-yt-edit-dialog',
  imports: [ClipLinkComponent, ClipOptionsComponent, DialogFrameComponent, FormsModule, Select],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" withIcons [confirmDisabled]="!videoId()" (confirm)="apply()">
      <frontend-clip-link label="YouTube Link" placeholder="https://www.youtube.com/watch?v=..." [isValid]="!!videoId()" [(link)]="link" />
      <section>
        <h3>Wiedergabeoptionen</h3>
        <frontend-clip-options [options]="playOptions" />
      </section>
      @if (pageMode) {
        <section>
          <h3>Untertitel</h3>
          <frontend-clip-options [options]="captionOptions" />
          <div class="form-field">
            <label for="caption-language">Untertitelsprache</label>
            <p-select
              inputId="caption-language"
              appendTo="body"
              ariaLabel="Untertitelsprache"
              filter
              filterBy="description"
              optionLabel="description"
              optionValue="value"
              placeholder="Automatisch"
              showClear
              [fluid]="true"
              [options]="languages"
              [(ngModel)]="language"
            />
          </div>
        </section>
      }
    </frontend-dialog-frame>
  `,
  styles: `
    h3 {
      margin-top: var(--space);
      font-size: var(--font-size-large);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class YtEditDialogComponent {
  private readonly ytService = inject(YtService);
  private readonly dialog = injectDialog<ContentDialogData<YouTubeContentRecord>, YouTubeContentRecord>('Nothing is known of the page');

  protected readonly pageMode = this.dialog.data.pageMode;
  protected readonly languages = [...LanguageOptions];
  /**
   * Has to stand below the dialog and pageMode and above the signals, since fields are initialised
   * from top to bottom and each of these needs the ones before it.
   */
  private readonly clip = this.dialog.data.content ?? createClip(this.pageMode);

  /**
   * An empty id stays empty and isn't made into an address, so the field then starts blank.
   */
  protected readonly link = signal(this.clip.videoId && this.ytService.getUrlFromVideoId(this.clip.videoId));
  /**
   * Follows each change of the link. As long as no id is found in it, the dialog can't be
   * confirmed.
   */
  protected readonly videoId = computed(() => this.ytService.getYTVideoId(this.link().trim()));
  private readonly showControls = signal(this.clip.showControls);
  private readonly autoplay = signal(this.clip.autoplay);
  private readonly enhancedPrivacyMode = signal(this.clip.enhancedPrivacyMode);
  private readonly mute = signal(this.clip.mute);
  private readonly forceClosedCaptions = signal(this.clip.forceClosedCaptions);
  protected readonly language = signal(this.clip.closedCaptionsLanguage);

  /**
   * Each option carries the signal itself and not its current value, so a change made through the
   * option is what apply reads. Outside page mode the choice of controls isn't offered, yet the
   * value the clip came with is still passed on.
   */
  protected readonly playOptions: ClipOption[] = [
    ...(this.pageMode ? [{ label: 'Player-Steuerelemente anzeigen', isOn: this.showControls }] : []),
    { label: 'Automatisch Abspielen', isOn: this.autoplay },
    { label: 'Erweiterten Datenschutzmodus', isOn: this.enhancedPrivacyMode },
    { label: 'Stummschalten', isOn: this.mute },
  ];
  protected readonly captionOptions: ClipOption[] = [{ label: 'Untertitel anzeigen', isOn: this.forceClosedCaptions }];

  protected apply(): void {
    // Built from the signals alone: a field that is added to the record must be listed here, too,
    // or it is lost when a clip is changed. Clearing the language gives null, which is turned into
    // undefined.
    this.dialog.close({
      videoId: this.videoId(),
      showControls: this.showControls(),
      autoplay: this.autoplay(),
      enhancedPrivacyMode: this.enhancedPrivacyMode(),
      mute: this.mute(),
      forceClosedCaptions: this.forceClosedCaptions(),
      closedCaptionsLanguage: this.language() ?? undefined,
    });
  }
}
