/*
 * Shows up to two headed lists of names in a dialog that gives back no result, only a button to
 * close it. The lists are built once from the data the opener passes in.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Button } from 'primeng/button';
import { injectDialog } from '../core/dialogs/dialogs';
import { DialogFrameComponent } from '../shell/dialog/dialog-frame.component';

/**
 * Plain names for display. The same name may occur twice, which the template allows for by
 * tracking the entries by index.
 */
export interface LeftOutPeople {
  /** Something stands on their boards already. */
  taken: readonly string[];
  failed: readonly string[];
}

/** Names those whom a template didn't reach, however many they are. */
@Component({
  selector: 'frontend-left-out-dialog',
  imports: [Button, DialogFrameComponent],
  template: `
    <frontend-dialog-frame>
      @for (group of groups; track group.heading) {
        <h2>{{ group.heading }}</h2>
        <ul>
          @for (name of group.names; track $index) {
            <li>{{ name }}</li>
          }
        </ul>
      }
      <p-button buttons icon="custom-icon-close" label="Schließen" [text]="true" (onClick)="dialog.close()" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LeftOutDialogComponent {
  protected readonly dialog = injectDialog<LeftOutPeople>('Nobody was left out');
  /**
   * A heading without names is dropped: with two taken and none failed, only the first list
   * appears.
   */
  protected readonly groups = [
    { heading: 'Auf diesen Ebenen stehen schon Elemente', names: this.dialog.data.taken },
    { heading: 'Hier ist es fehlgeschlagen', names: this.dialog.data.failed },
  ].filter(({ names }) => names.length);
}
