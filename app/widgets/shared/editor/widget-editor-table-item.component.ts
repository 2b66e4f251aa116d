/*
 * Shows a widget request as one line of text beside a button. The button only reports through
 * `requestEdit` that somebody wants to edit; opening a dialog is left to the parent.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import type { WidgetContentRequest } from '../../../model/mappers/records/widget.record';
import { DateTimeTypeOptions, dateTimeLabel, placeOf } from '../../../model/widgets/widget-names';

/** A widget in the table of what a page holds. */
@Component({
  selector: 'widget-editor-table-item',
  imports: [Button, Tooltip],
  template: `
    <span>{{ text() }}</span>
    <p-button icon="custom-icon-edit" ariaLabel="Bearbeiten" pTooltip="Bearbeiten" [outlined]="true" (onClick)="requestEdit.emit()" />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WidgetEditorTableItemComponent {
  readonly widgetRequest = input.required<WidgetContentRequest>();
  readonly requestEdit = output<void>();

  /**
   * A part that the request lacks is undefined and falls out before joining, so no stray comma
   * remains; with both parts the weather comes first. A date and time type without a label borrows
   * the description of the first option.
   */
  protected readonly text = computed(() => {
    const { weather, dateTime } = this.widgetRequest();
    const parts = [
      weather && `Wetter ${placeOf(weather)}`,
      dateTime && (dateTimeLabel(dateTime.type) ?? DateTimeTypeOptions[0].description),
    ];
    return parts.filter(Boolean).join(', ');
  });
}
