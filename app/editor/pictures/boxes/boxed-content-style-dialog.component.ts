/*
 * Lets the frame of one box be edited on a copy and hands the result back on closing. The copy
 * starts from what the resolver makes of the box's own style and the panel's. If neither exists,
 * the system default is loaded and takes its place, unless the copy has been edited by then.
 * Restoring the default closes the dialog with null instead of a style.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Dialogs, injectDialog } from '../../../core/dialogs/dialogs';
import { ConfirmDialogResult } from '../../../core/dialogs/confirm-dialog-result';
import { BoxedContentStyleResolver } from '../../../core/resources/boxed-contents/boxed-content-style-resolver';
import { BoxedContentStyleService } from '../../../core/resources/boxed-contents/boxed-content-style.service';
import { loggedWithRequest } from '../../../core/platform/http/logged-with-request';
import type { PanelSettings } from '../../../model/board/panel-settings';
import type { BoxedContentStyleRecord } from '../../../model/mappers/records/boxed-content.record';
import { BoxedContentStyleEditorComponent } from '../../../staff-kit/box-frame/boxed-content-style-editor.component';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';

export interface BoxedContentStyleData {
  /** Absent: the box has the panel's frame. */
  style?: BoxedContentStyleRecord | null;
  panelSettings?: Pick<PanelSettings, 'boxedContentStyle'>;
}

export interface BoxedContentStyleChange {
  /** Null: the panel's frame, or the system's. */
  style: BoxedContentStyleRecord | null;
}

/** Changes the frame of one box. */
@Component({
  selector: 'frontend-boxed-content-style-dialog',
  imports: [BoxedContentStyleEditorComponent, Button, DialogFrameComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" (confirm)="dialog.close({ style: style() })">
      <frontend-boxed-content-style-editor [style]="style()" />
      <p-button start label="Standard" severity="secondary" [outlined]="true" (onClick)="restoreDefault()" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedContentStyleDialogComponent {
  protected readonly dialog = injectDialog<BoxedContentStyleData, BoxedContentStyleChange>();
  private readonly dialogs = inject(Dialogs);
  private readonly destroyRef = inject(DestroyRef);
  private readonly styleResolver = inject(BoxedContentStyleResolver);
  private readonly styleService = inject(BoxedContentStyleService);

  /**
   * Has to stand before the style below, because fields are initialised in order and that one
   * reads it.
   */
  private readonly panelStyle = this.dialog.data.panelSettings?.boxedContentStyle;
  /** Ours: the editor changes it in place. */
  protected readonly style = signal(this.copy(this.styleResolver.resolve(this.dialog.data.style, this.panelStyle)));

  constructor() {
    // A style of the box or of the panel is known already with the dialog's data, so there is
    // nothing to load for them.
    if (!this.dialog.data.style && !this.panelStyle) this.followSystemDefault();
  }

  /**
   * Asks first, as closing with null drops the box's own frame together with the edits made here.
   * Any answer but acceptance leaves the dialog open with its edits. The question names the place
   * that the frame will come from: the panel's settings if they have one, else the general ones.
   */
  protected restoreDefault(): void {
    const origin = this.panelStyle ? 'Tasteneinstellungen' : 'Standardeinstellungen';
    this.dialogs
      .ask({ caption: 'Standard wiederherstellen', description: `Möchten Sie den Rahmen aus den ${origin} übernehmen?` })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((answer) => {
        if (answer === ConfirmDialogResult.ACCEPT) this.dialog.close({ style: null });
      });
  }

  /** The frame known so far may be an old one. What somebody has changed meanwhile stays. */
  private followSystemDefault(): void {
    // Since the editor changes the object in place, the signal still holds the same reference
    // after an edit. Comparing the text of both states is what reveals a change.
    const before = JSON.stringify(this.style());
    // Here takeUntilDestroyed needs no DestroyRef, because this runs within the constructor.
    // Called later, it would throw; that is why the question above passes one.
    this.styleResolver
      .loadSystemDefault()
      .pipe(takeUntilDestroyed())
      .subscribe({
        next: (style) => {
          // A loaded style is copied as well, so that edits don't reach the object that the
          // resolver delivered.
          if (JSON.stringify(this.style()) === before) this.style.set(this.copy(style));
        },
        error: loggedWithRequest,
      });
  }

  private copy(style: BoxedContentStyleRecord): BoxedContentStyleRecord {
    return this.styleService.clonePutBoxedContentStyleRequest(style);
  }
}
