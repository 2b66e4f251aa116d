/*
 * Edits the settings in which one page may depart from its panel: autoplay, picture zoom, display
 * time and colour. The constructor's fields copy the page's values into signals, the handlers
 * change only those signals, and `apply` writes them all back into the page object before closing.
 * For autoplay and zoom, undefined means that the page has no value of its own, so the shown value
 * is computed from the own one first and the panel's second.
 */
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { Accordion, AccordionContent, AccordionHeader, AccordionPanel } from 'primeng/accordion';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import type { PanelColor } from '../../model/board/panel-color';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { ContentPage } from '../../model/editor/content-page';
import { InfoTagComponent } from '../../staff-kit/info-tag.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { PanelColorPickerComponent } from '../panel-settings/panel-color-picker.component';
import { isSamePalette, whitePalette } from '../panel-settings/panel-colors';
import { DisplayTimeDialogComponent } from '../../editing/display-time/display-time-dialog.component';

export interface PageSettingsData {
  /** Of the panel; the page can depart from them. */
  settings: PanelSettings;
  /**
   * `apply` changes this very object, so whoever opened the dialog sees the new values in it
   * without reading the result.
   */
  contentPage: ContentPage;
}

/** Changes what holds for a single page. The page's record gets it when the dialog is confirmed. */
@Component({
  selector: 'frontend-page-settings-dialog',
  imports: [
    Accordion,
    AccordionContent,
    AccordionHeader,
    AccordionPanel,
    Button,
    DialogFrameComponent,
    DisplayTimeDialogComponent,
    InfoTagComponent,
    PanelColorPickerComponent,
    SwitchRowComponent,
    Tooltip,
  ],
  templateUrl: './page-settings-dialog.component.html',
  styles: `
    .inherited {
      font-style: italic;
    }
    .own {
      font-weight: 700;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageSettingsDialogComponent {
  private readonly dialog = injectDialog<PageSettingsData, PageSettingsData>('The page settings need a page');
  private readonly page = this.dialog.data.contentPage;
  /**
   * A panel that says nothing counts as not playing boxes by themselves, but as allowing zoom.
   */
  private readonly panelAutoplay = !!this.dialog.data.settings.boxedContentAutoplay;
  private readonly panelZoom = this.dialog.data.settings.enableTaskPictureZoom ?? true;

  /**
   * Turns null into undefined, so that there is a single mark for "no own value"; `hasOwnZoom` and
   * the comparison for unsaved changes rely on it.
   */
  private readonly ownAutoplay = signal(this.page.boxedContentAutoplay ?? undefined);
  private readonly ownZoom = signal(this.page.enableTaskPictureZoom ?? undefined);
  protected readonly displayTime = this.page.displayTimeString;
  private readonly timeString = signal(this.displayTime);
  protected readonly dateError = signal(false);
  protected readonly overrideColor = signal(this.page.overridePanelcolor);

  /**
   * `??` rather than `||`, because an own false has to win over the panel's true.
   */
  protected readonly autoplay = computed(() => this.ownAutoplay() ?? this.panelAutoplay);
  /**
   * There is a hint only where the panel has autoplay on; its second sentence follows the value
   * now in force for the page.
   */
  protected readonly autoplayHint = computed(() => {
    if (!this.panelAutoplay) return undefined;
    const effect = this.autoplay()
      ? 'Sie können diese Einstellung für diese Seite deaktivieren.'
      : 'Sie haben diese Einstellung für diese Seite deaktiviert.';
    return `Das automatische Abspielen von interaktiven Boxen wurde Tastenweit festgelegt. ${effect}`;
  });
  protected readonly zoom = computed(() => this.ownZoom() ?? this.panelZoom);
  protected readonly hasOwnZoom = computed(() => this.ownZoom() !== undefined);

  /**
   * Compares the signals with the untouched page, so going back to the first value counts as
   * unchanged. The own values get the same null treatment as at the start, or a page holding null
   * would look changed at once.
   */
  constructor() {
    protectChanges(
      () =>
        this.ownAutoplay() !== (this.page.boxedContentAutoplay ?? undefined) ||
        this.ownZoom() !== (this.page.enableTaskPictureZoom ?? undefined) ||
        this.timeString() !== this.page.displayTimeString ||
        !isSamePalette(this.overrideColor(), this.page.overridePanelcolor),
    );
  }

  /** As the panel: then the page has no value of its own. */
  protected setAutoplay(isOn: boolean): void {
    // With the panel at true, switching off stores false and switching on again stores undefined,
    // so the page follows the panel if that changes later.
    this.ownAutoplay.set(isOn === this.panelAutoplay ? undefined : isOn);
  }

  /** `undefined` lets the panel's value hold again. */
  protected setZoom(isOn: boolean | undefined): void {
    // Keeps a value equal to the panel's as the page's own; only undefined removes it.
    this.ownZoom.set(isOn);
  }

  /**
   * Undefined leaves the earlier time in place, whereas null is taken over as a value.
   */
  protected setTimeString(time: string | null | undefined): void {
    if (time !== undefined) this.timeString.set(time);
  }

  protected toggleColor(isOn: boolean): void {
    this.overrideColor.set(isOn ? whitePalette() : undefined);
  }

  /**
   * Colours that arrive while the override is off are dropped; otherwise they would switch it on
   * again.
   */
  protected onReceiveColorData(color: PanelColor): void {
    if (this.overrideColor()) this.overrideColor.set(color);
  }

  /**
   * Keys holding undefined are assigned as well, which is how an earlier own value gets cleared.
   * The page is written before closing because the result is the same data object.
   */
  protected apply(): void {
    Object.assign(this.page, {
      boxedContentAutoplay: this.ownAutoplay(),
      enableTaskPictureZoom: this.ownZoom(),
      displayTimeString: this.timeString(),
      overridePanelcolor: this.overrideColor(),
    });
    this.dialog.close(this.dialog.data);
  }
}
