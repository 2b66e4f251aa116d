/*
 * Turns a link and a few choices into one of two answers, depending on asMarkup: a string with
 * markup for an HTML document, or the web content that a box plays. The same switch decides which
 * links are valid and which options are shown. Options that aren't shown still count, as apply
 * passes on all four values with their defaults. The signals are set up once from the dialog's
 * data; after that only the user's changes move them.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { YtService } from '../../audio/yt.service';
import { injectDialog } from '../../core/dialogs/dialogs';
import { isWebAddress } from '../../core/platform/http/safe-address';
import type { BoxedWebVideoContentRecord } from '../../model/mappers/records/boxed-content.record';
import type { WebContentRecord } from '../../model/mappers/records/media.record';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { completeWebAddress } from '../../editing/content-kinds/boxed-link/link-address';
import type { ContentDialogData } from '../properties/content-dialogs';
import { ClipLinkComponent } from '../../editing/clips/clip-link.component';
import { type ClipOption, ClipOptionsComponent } from '../../editing/clips/clip-options.component';

export interface YtEmbedDialogData extends ContentDialogData<Pick<BoxedWebVideoContentRecord, 'webContent'>> {
  /** The clip becomes part of an HTML document; the dialog answers the markup for it. */
  asMarkup?: boolean;
}

/** What a box on a picture plays. */
export interface BoxedClip {
  webContent: WebContentRecord;
}

const muteExplanation = 'Das Stummschalten bezieht sich nur auf Youtube-Videos und kann bei externen Videos nicht berücksichtigt werden.';

/** Makes the link of a clip into what a box plays: the platform's player for its clips, and any other address as it is. */
@Component({
  selector: 'frontend-editor-yt-embed',
  imports: [ClipLinkComponent, ClipOptionsComponent, DialogFrameComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" withIcons [confirmDisabled]="!urlValid()" (confirm)="apply()">
      <frontend-clip-link [label]="asMarkup ? 'YouTube Link' : 'Link'" [isValid]="urlValid()" [(link)]="ytUrl" />
      <frontend-clip-options [options]="options" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class YtEmbedDialogComponent {
  private readonly ytService = inject(YtService);
  private readonly dialog = injectDialog<YtEmbedDialogData, BoxedClip | string>('Nothing is known of the page');
  private readonly pageMode = this.dialog.data.pageMode;
  protected readonly asMarkup = this.dialog.data.asMarkup;

  protected readonly ytUrl = signal(this.dialog.data.content?.webContent?.url ?? '');
  private readonly videoId = computed(() => this.ytService.getYTVideoId(this.ytUrl().trim()));
  /**
   * Markup can only be made for a clip whose id is found in the link. For a box any web address
   * will do.
   */
  protected readonly urlValid = computed(() => (this.asMarkup ? !!this.videoId() : isWebAddress(this.ytUrl().trim())));

  private readonly showControlElements = signal(false);
  private readonly enhancedPrivacyMode = signal(true);
  /**
   * Starts on for markup and outside page mode. A box in page mode starts with false, and as the
   * option is offered for markup only, it stays so.
   */
  private readonly autoPlay = signal(!this.pageMode || !!this.asMarkup);
  /**
   * A link that is already there decides by its own mute parameter; without one, sound is off
   * outside page mode. This is read once, so typing another link later doesn't change the choice.
   */
  private readonly mute = signal(this.ytUrl() ? isMuted(this.ytUrl()) : !this.pageMode);
  protected readonly options: ClipOption[] = [
    ...(this.asMarkup && this.pageMode ? [{ label: 'Player-Steuerelemente anzeigen', isOn: this.showControlElements }] : []),
    ...(this.asMarkup ? [{ label: 'Automatisch Abspielen', isOn: this.autoPlay }] : []),
    { label: 'Erweiterten Datenschutzmodus', isOn: this.enhancedPrivacyMode },
    { label: 'Stummschalten', isOn: this.mute, explanation: this.asMarkup ? undefined : muteExplanation },
  ];

  protected apply(): void {
    // The order must match the parameters of both generateEmbed and generateSrc. All four are
    // booleans, so the compiler wouldn't notice if two were swapped.
    const options = [this.showControlElements(), this.enhancedPrivacyMode(), this.autoPlay(), this.mute()] as const;
    const link = this.ytUrl().trim();
    if (this.asMarkup) return this.dialog.close(this.ytService.generateEmbed(link, ...options));
    // generateSrc takes the id, unlike generateEmbed above, which takes the whole link. An address
    // without such an id is only completed, and the options have no effect on it.
    const url = this.videoId() ? this.ytService.generateSrc(this.videoId(), ...options) : completeWebAddress(link);
    this.dialog.close({ webContent: { url, restrictionType: 'CurrentSite', whitelist: [] } });
  }
}

/**
 * The base lets relative links be parsed as well: "clip?mute=1" gives "1" and so true, while
 * "clip" gives null and so false. canParse comes first because the URL constructor throws on what
 * it can't read.
 */
function isMuted(link: string): boolean {
  return URL.canParse(link, document.baseURI) && new URL(link, document.baseURI).searchParams.get('mute') === '1';
}
