/*
 * Collects a video link and its playing options in two steps, then hands them to the panel
 * template service. The link is the source of it all: videoId is derived from it, and while that
 * is empty, neither the first step counts as ready nor can the panel be saved. The options live in
 * signals that the second step's form shares with fill(), which reads them when the panel is put
 * together. The tile and the page each get the clip, with different settings.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { YtService } from '../../audio/yt.service';
import { ClipLinkComponent } from '../../editing/clips/clip-link.component';
import { type ClipOption, ClipOptionsComponent } from '../../editing/clips/clip-options.component';
import { LanguageOptions } from '../../model/options/language-options';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { StepsComponent } from '../../staff-kit/steps/steps.component';
import { PanelTemplateFormBase } from '../form/panel-template-form-base';
import { TemplateFooterComponent } from '../form/template-footer.component';

/** Makes a panel that plays a clip of the video platform. */
@Component({
  selector: 'frontend-youtube-template',
  imports: [ClipLinkComponent, ClipOptionsComponent, FormFieldComponent, FormsModule, Select, StepsComponent, TemplateFooterComponent],
  template: `
    <frontend-steps [labels]="['Link', 'Einstellungen']" [ready]="!!videoId()" [(step)]="activeStep">
      @if (activeStep() === 1) {
        <frontend-clip-link
          class="narrow"
          label="Videolink:"
          placeholder="https://www.youtube.com/watch?v=..."
          [isValid]="!!videoId()"
          [(link)]="link"
        />
        <p class="hint">Öffnen Sie das Video im Browser, kopieren Sie seine Adresse, und fügen Sie sie hier ein.</p>
      } @else {
        <frontend-clip-options class="narrow" [options]="options" />
        <frontend-form-field class="narrow" label="Untertitelsprache">
          <p-select
            appendTo="body"
            filter
            filterBy="description"
            optionLabel="description"
            optionValue="value"
            placeholder="Automatisch"
            showClear
            [options]="languages"
            [(ngModel)]="language"
          />
        </frontend-form-field>
      }
      <frontend-template-footer finish [canSave]="!!videoId()" (shouldSave)="close($event)" />
    </frontend-steps>
  `,
  styleUrl: '../form/form.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class YoutubeTemplateComponent extends PanelTemplateFormBase {
  private readonly ytService = inject(YtService);

  /**
   * Kept as typed; spaces around it are cut off only where videoId is derived.
   */
  protected readonly link = signal('');
  /** Empty while the link names no clip. */
  protected readonly videoId = computed(() => this.ytService.getYTVideoId(this.link().trim()));

  private readonly showControls = signal(false);
  private readonly autoplay = signal(true);
  private readonly enhancedPrivacyMode = signal(true);
  private readonly mute = signal(false);
  private readonly forceClosedCaptions = signal(false);
  /**
   * Each entry holds the signal itself rather than its present value, so fill() sees a switched
   * option without anything being copied back.
   */
  protected readonly options: readonly ClipOption[] = [
    { label: 'Player-Steuerelemente anzeigen', isOn: this.showControls },
    { label: 'Automatisch Abspielen', isOn: this.autoplay },
    { label: 'Erweiterter Datenschutzmodus', isOn: this.enhancedPrivacyMode },
    { label: 'Stummschalten', isOn: this.mute },
    { label: 'Untertitel anzeigen', isOn: this.forceClosedCaptions },
  ];
  /**
   * A copy, so that changes to this array leave the shared list as it is.
   */
  protected readonly languages = [...LanguageOptions];
  /**
   * null stands for the automatic choice, which the placeholder names; clearing the select leads
   * back to it.
   */
  protected readonly language = signal<string | null>(null);

  protected override hasEntries(): boolean {
    // Asks for the raw link, not for videoId: a link that names no clip is still something the
    // user has entered.
    return !!this.link();
  }

  protected override fill(): void {
    // Read once, so the tile and the page get the same clip and the same privacy mode.
    const [videoId, enhancedPrivacyMode] = [this.videoId(), this.enhancedPrivacyMode()];
    // The tile takes no more than these two values: the service fixes the rest there, silent and
    // without autoplay, whatever was chosen here.
    this.panelTemplateService.setYtVideoForPanel(videoId, enhancedPrivacyMode);
    // The page gets the chosen options in full. A language of null becomes undefined, so the
    // record has either a language or none.
    this.panelTemplateService.setYtVideoForPage({
      videoId,
      enhancedPrivacyMode,
      autoplay: this.autoplay(),
      mute: this.mute(),
      showControls: this.showControls(),
      forceClosedCaptions: this.forceClosedCaptions(),
      closedCaptionsLanguage: this.language() ?? undefined,
    });
  }
}
