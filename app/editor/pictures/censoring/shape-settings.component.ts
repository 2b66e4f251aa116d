/*
 * Offers the form of the selected shape for change, and a button that deletes it. Both go to the
 * image editor service, which replaces or removes the shape on the canvas; this component changes
 * nothing on the shape itself.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Button } from 'primeng/button';
import { type CensorShape, censorShapes } from './censor-settings.service';
import { IconSelectComponent } from './icon-select.component';
import { type ClippingGroupName, ImageEditorService } from './image-editor.service';
import { type Cover, isEllipse } from './shape-outline';

/** What can be done with the selected shape. */
@Component({
  selector: 'frontend-shape-settings',
  imports: [Button, IconSelectComponent],
  template: `
    <span class="visually-hidden" id="selected-shape-label">Form</span>
    <ui-icon-select [id]="'selected-shape'" [options]="shapes" [selectedOption]="selected()" (selectedOptionChange)="convert($event)" />
    <p-button
      icon="custom-icon-delete"
      severity="danger"
      ariaLabel="Form löschen"
      [outlined]="true"
      (onClick)="imageEditorService.removeSelectedShapes()"
    />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
    ui-icon-select {
      flex: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShapeSettingsComponent {
  protected readonly imageEditorService = inject(ImageEditorService);

  /**
   * A conversion makes a new shape rather than altering this one. The service selects it and
   * publishes that selection, from which the new value can be passed in.
   */
  readonly shape = input.required<Cover>();
  /** Black boxes have none. */
  readonly clippingGroup = input<ClippingGroupName>();

  protected readonly shapes = censorShapes;
  /**
   * Returns the very object from the list of options, found by the form that the Konva node
   * reports.
   */
  protected readonly selected = computed(() => {
    const form = isEllipse(this.shape()) ? 'ellipse' : 'rect';
    return censorShapes.find(({ value }) => value === form);
  });

  /**
   * Choosing the form the shape already has does nothing; otherwise it would be replaced by a copy
   * of itself.
   */
  protected convert({ value }: CensorShape): void {
    const shape = this.shape();
    if (isEllipse(shape)) {
      if (value === 'rect') this.imageEditorService.convertToRectangle(shape, this.clippingGroup());
    } else if (value === 'ellipse') {
      // The clipping group is handed on because the new shape has to be registered with it again.
      // Without one, as with a black box, the shape simply keeps its fill.
      this.imageEditorService.convertToEllipse(shape, this.clippingGroup());
    }
  }
}
