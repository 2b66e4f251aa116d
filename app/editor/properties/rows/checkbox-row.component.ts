/*
 * Edits a checkbox's caption: its text, the side it stands on and its look, next to the shared
 * content buttons. The controls hand over only the part that changed. change lays that part over
 * the present caption, stores the result on the content and tells ContentActions; restyle first
 * completes the style and then goes the same way. A note appears when the settings say that
 * activity isn't logged.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { InputText } from 'primeng/inputtext';
import type { EditorContent } from '../../../model/editor/editor-content';
import type { CheckboxCaptionRecord } from '../../../model/mappers/records/boxed-content.record';
import { Direction } from '../../../model/options/direction';
import { createCheckbox } from '../../../editing/content-kinds/checkbox/checkbox-kind';
import { EditorSession } from '../../editor-session';
import { ContentActions } from '../content-actions';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { IconChoiceComponent, type IconOption } from '../shared/icon-choice.component';
import { TextLookComponent } from '../shared/text-look.component';

/**
 * The icon choice compares these values with ===, so they have to be the same Direction values
 * that a caption keeps as its position.
 */
const positions: IconOption<number>[] = [
  { value: Direction.North, label: 'Beschriftung über Checkbox', icon: 'custom-icon-arrow-up' },
  { value: Direction.East, label: 'Beschriftung rechts von Checkbox', icon: 'custom-icon-arrow-forward' },
  { value: Direction.South, label: 'Beschriftung unter Checkbox', icon: 'custom-icon-arrow-down' },
  { value: Direction.West, label: 'Beschriftung links von Checkbox', icon: 'custom-icon-arrow-back' },
];

@Component({
  selector: 'frontend-checkbox-row',
  imports: [ContentButtonsComponent, IconChoiceComponent, InputText, TextLookComponent],
  template: `
    <label class="line">
      Beschriftung:
      <input #field pInputText class="grows" [value]="caption().text" (input)="change({ text: field.value })" />
    </label>
    <frontend-icon-choice [options]="positions" [value]="caption().position" (chosen)="$event === null || change({ position: $event })" />
    <frontend-text-look [style]="caption().style" (change)="restyle($event)" />
    <frontend-content-buttons [content]="content()" />
    @if (!isRecorded()) {
      <p>Eingaben werden nicht gespeichert: „Nutzeraktivitäten aufzeichnen“ ist in den Tasteneinstellungen aus.</p>
    }
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckboxRowComponent {
  private readonly actions = inject(ContentActions);
  /**
   * Has to stand above caption, whose initializer already calls it: fields are set up from top to
   * bottom.
   */
  private readonly session = inject(EditorSession);

  /**
   * Only an explicit false brings up the note. Settings that are null or undefined, or lack the
   * flag, count as recording.
   */
  protected readonly isRecorded = computed(() => this.session.settings()?.logActivity !== false);

  readonly content = input.required<EditorContent<'CheckboxContent'>>();
  protected readonly positions = positions;
  /**
   * A content without a caption shows that of a freshly made checkbox. Reading doesn't store it;
   * the first change does.
   */
  protected readonly caption = this.session.asItIsNow(
    (): CheckboxCaptionRecord => this.content().content.caption ?? createCheckbox().caption!,
  );

  /**
   * An emptied size field sends a scale of null, which must not reach the style. With a stored
   * scale of 1.5, { scale: null } leaves 1.5 and { scale: 2 } gives 2. A change of colour alone
   * has no scale and keeps the old one too.
   */
  protected restyle(changes: Partial<Omit<CheckboxCaptionRecord['style'], 'scale'>> & { scale?: number | null }): void {
    const { scale, ...others } = changes;
    this.change({ style: { ...this.caption().style, ...others, ...(scale != null && { scale }) } });
  }

  /**
   * The merge is shallow: a style given here replaces the whole old one, which is why restyle
   * passes a complete style.
   */
  protected change(changes: Partial<CheckboxCaptionRecord>): void {
    this.content().content.caption = { ...this.caption(), ...changes };
    this.actions.onCheckboxContentChange(this.content());
  }
}
