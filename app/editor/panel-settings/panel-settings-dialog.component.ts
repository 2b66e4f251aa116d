/*
 * Runs one editing session over two clones taken in open(): one stays untouched as the baseline,
 * the other sits in newSettings and is replaced by a new object at each change. Whether something
 * is unsaved is found by comparing the two. The result leaves through appliedSettings in apply(),
 * while reset() drops the working copy once the dialog is closed. Two values outlive a switch
 * being turned off, the frame draft and the last picked colour, so that turning it on again can
 * bring them back.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, afterNextRender, inject, output, signal, viewChild } from '@angular/core';
import { Accordion, AccordionContent, AccordionHeader, AccordionPanel } from 'primeng/accordion';
import type { Subscription } from 'rxjs';
import { deepEqual } from '../../core/platform/deep-equal';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import { BoxedContentStyleService } from '../../core/resources/boxed-contents/boxed-content-style.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { PanelColor } from '../../model/board/panel-color';
import { type PanelSettings, clonePanelSettings, withRandomPageOrder } from '../../model/board/panel-settings';
import type { BoxedContentStyle } from '../../model/boxed-contents/boxed-content-style';
import { DefaultBoxedContentStyle } from '../../model/options/default-boxed-content-style';
import { BoxedContentStyleEditorComponent } from '../../staff-kit/box-frame/boxed-content-style-editor.component';
import { InfoTagComponent } from '../../staff-kit/info-tag.component';
import { ButtonedNumberInputComponent } from '../../staff-kit/number-input/buttoned-number-input.component';
import { MarkNewPanelsSettingsComponent } from '../../staff-kit/number-input/mark-new-panels-settings.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { PanelColorPickerComponent } from './panel-color-picker.component';
import { whitePalette } from './panel-colors';

/** Changes a copy of a panel's settings and hands it back; the editor stores it with the panel. */
@Component({
  selector: 'frontend-panel-settings-dialog',
  imports: [
    Accordion,
    AccordionContent,
    AccordionHeader,
    AccordionPanel,
    BoxedContentStyleEditorComponent,
    ButtonedNumberInputComponent,
    DialogComponent,
    DialogFrameComponent,
    InfoTagComponent,
    MarkNewPanelsSettingsComponent,
    PanelColorPickerComponent,
    SwitchRowComponent,
  ],
  templateUrl: './panel-settings-dialog.component.html',
  styleUrl: './panel-settings-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelSettingsDialogComponent {
  /**
   * Must stand before boxedContentStyleDraft: fields are initialised from top to bottom, and that
   * one already clones through this service.
   */
  private readonly cloneService = inject(BoxedContentStyleService);
  private readonly boxedContentStyleResolver = inject(BoxedContentStyleResolver);

  readonly appliedSettings = output<PanelSettings>();

  protected readonly dialogOpen = signal(false);
  /** The working copy; none while the dialog is closed. */
  protected readonly newSettings = signal<PanelSettings | undefined>(undefined);
  /** What the colour picker begins with. */
  protected readonly oldBackground = signal<PanelColor | undefined>(undefined);
  /** What it told last. */
  private backgroundColor?: PanelColor;
  /** The frame that comes back when frames of the panel's own are switched on again. */
  private boxedContentStyleDraft = this.cloneStyle(DefaultBoxedContentStyle);
  /** To compare with. */
  private settings?: PanelSettings;
  /**
   * At most one request runs for the system's frame. It is ended when another begins, when the
   * dialog is reset and when the component is destroyed.
   */
  private loading?: Subscription;
  private readonly window = viewChild.required(DialogComponent);

  constructor() {
    // The check for an open dialog is needed: after reset() the working copy is undefined while
    // the baseline remains, which would count as a change.
    const hasChanges = () => this.dialogOpen() && !deepEqual(this.newSettings(), this.settings);
    protectChanges(hasChanges);
    // A required view child can't be read before the view exists and would throw in the
    // constructor, so this waits for the first rendering.
    afterNextRender(() => this.window().protect(hasChanges));
    inject(DestroyRef).onDestroy(() => this.loading?.unsubscribe());
  }

  /** @param inheritedColor what the board's design gives the panel's place */
  open(settings: PanelSettings, inheritedColor?: PanelColor): void {
    // Cloned separately from the working copy, so that neither the caller's object nor the edited
    // one serves as the baseline.
    this.settings = clonePanelSettings(settings);
    this.newSettings.set(clonePanelSettings(settings));
    // Starts from the panel's own frame, or from the usual one until
    // loadDefaultBoxedContentStyle() brings the system's.
    this.boxedContentStyleDraft = this.cloneStyle(settings.boxedContentStyle ?? DefaultBoxedContentStyle);
    if (!settings.boxedContentStyle) this.loadDefaultBoxedContentStyle();
    this.oldBackground.set(settings.backgroundColor ?? inheritedColor);
    this.dialogOpen.set(true);
  }

  close(): void {
    this.dialogOpen.set(false);
  }

  protected apply(): void {
    const settings = this.newSettings();
    // Without a working copy there is nothing to hand back, as when apply() is called again after
    // reset().
    if (!settings) return;
    this.appliedSettings.emit(settings);
    this.close();
  }

  /** However the dialog was closed. */
  protected reset(): void {
    // Does nothing while the dialog is open, so a call at that time can't throw away what is being
    // edited.
    if (this.dialogOpen()) return;
    this.loading?.unsubscribe();
    this.newSettings.set(undefined);
  }

  protected change(changes: Partial<PanelSettings>): void {
    // The leading check keeps undefined as undefined. A change that arrives after reset() would
    // otherwise create settings from a few fields alone.
    this.newSettings.update((settings) => settings && { ...settings, ...changes });
  }

  protected changePageOrder(isRandom: boolean): void {
    this.newSettings.update((settings) => settings && withRandomPageOrder(settings, isRandom));
  }

  protected toggleBoxedContentStyle(isOn: boolean): void {
    const style = this.newSettings()?.boxedContentStyle;
    // Saves the frame as edited before it is switched off. For example, a frame that was edited,
    // switched off and switched on again returns with the edits.
    if (style) this.boxedContentStyleDraft = this.cloneStyle(style);
    // Hands over a clone, so that later edits to the panel's frame don't reach into the draft.
    this.change({ boxedContentStyle: isOn ? this.cloneStyle(this.boxedContentStyleDraft) : undefined });
  }

  protected toggleBackgroundColor(): void {
    const isOn = !!this.newSettings()?.backgroundColor;
    // Switching on takes the colour that onColorChange() noted last, or whitePalette() if it has
    // noted none.
    this.change({ backgroundColor: isOn ? undefined : (this.backgroundColor ?? whitePalette()) });
  }

  protected onColorChange(color: PanelColor): void {
    this.backgroundColor = color;
    // With the background switched off, the colour is just remembered. Writing it into the
    // settings here would switch the background on.
    if (this.newSettings()?.backgroundColor) this.change({ backgroundColor: color });
  }

  /** An own frame begins with the system's. Until that is known, and where it can't be had, with the usual one. */
  private loadDefaultBoxedContentStyle(): void {
    // Ends the earlier request, whose late answer could overwrite the draft that belongs to this
    // opening.
    this.loading?.unsubscribe();
    // The answer replaces the draft and not the working copy: a frame already switched on stays as
    // it is, and a failure leaves the draft in place.
    this.loading = this.boxedContentStyleResolver.loadSystemDefault().subscribe({
      next: (style) => (this.boxedContentStyleDraft = this.cloneStyle(style)),
      error: loggedWithRequest,
    });
  }

  private cloneStyle(style: BoxedContentStyle): BoxedContentStyle {
    return this.cloneService.clonePutBoxedContentStyleRequest(style);
  }
}
