/*
 * Takes a name and a set of pictures in two steps, hands both to the createFn from the dialog's
 * data and closes with the record that comes back. The selection component changes nothing itself:
 * it reports an entry with a new picture, replace puts it into a new array, and that array goes
 * back down to it as input. The addresses of the pictures belong to this component until it is
 * destroyed.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal, viewChild } from '@angular/core';
import { action } from '../../../core/dialogs/action';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import type { ImageSetRecord } from '../../../model/mappers/records/image-set.record';
import { StepsComponent } from '../../../staff-kit/steps/steps.component';
import type { ImageEntry } from '../image-set';
import { ImageSetCommonSettingsEditorComponent } from './image-set-common-settings-editor.component';
import type { ImageSetCreationData } from './image-set-creation';
import { ImageSetImageSelectionComponent } from './image-set-image-selection.component';

/** Makes a new image set: first its name, then its pictures. */
@Component({
  selector: 'widget-date-time-plain-image-set-dialog',
  imports: [ImageSetCommonSettingsEditorComponent, ImageSetImageSelectionComponent, StepsComponent],
  template: `
    <frontend-steps
      [labels]="['Daten', 'Bilder']"
      [ready]="step() === 1 || !isReading()"
      [saving]="save.isRunning()"
      [(step)]="step"
      (save)="save.run()"
    >
      @if (step() === 1) {
        <widget-image-set-common-settings-editor [(name)]="name" />
      }
      <!-- It goes on reading a large picture while somebody looks at the name again. -->
      <div [hidden]="step() === 1"><widget-image-set-image-selection [images]="images()" (imageChanged)="replace($event)" /></div>
    </frontend-steps>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimePlainImageSetDialogComponent {
  private readonly dialog = injectDialog<ImageSetCreationData, { response: ImageSetRecord }>('Data for Image Set Dialog is missing');

  protected readonly step = signal(1);
  protected readonly name = signal('Neues Piktogrammset');
  /**
   * Begins as the very array from the dialog's data and is replaced, not altered, so comparing
   * identities is enough to notice a change.
   */
  protected readonly images = signal(this.dialog.data.images);
  private readonly selection = viewChild.required(ImageSetImageSelectionComponent);
  protected readonly isReading = computed(() => this.selection().isReading());

  protected readonly save = action(() => this.dialog.data.createFn(this.name(), this.images()), {
    failure: 'Das Piktogrammset konnte nicht gespeichert werden.',
    done: (response) => this.dialog.close({ response }),
  });

  constructor() {
    const { images } = this.dialog.data;
    // A picture that is still being read counts as a change too, although images is the old array
    // until it has arrived.
    protectChanges(() => this.images() !== images || this.isReading());
    inject(DestroyRef).onDestroy(() => {
      for (const { url } of this.images()) URL.revokeObjectURL(url);
    });
  }

  /**
   * Entries are matched by the identity of their subject, which the selection component keeps when
   * it copies an entry. The old address must be looked up before the update: afterwards the search
   * would find the new entry and revoke the picture that is about to be shown.
   */
  protected replace(changed: ImageEntry): void {
    const isChanged = ({ subject }: ImageEntry) => subject === changed.subject;
    URL.revokeObjectURL(this.images().find(isChanged)?.url ?? '');
    this.images.update((images) => images.map((entry) => (isChanged(entry) ? changed : entry)));
  }
}
