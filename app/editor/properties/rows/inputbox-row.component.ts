/*
 * Lets the placeholder of an input box be written right in the row. The new text goes straight
 * into the content's record, and contentUpdate$ then tells the session about it. Like the checkbox
 * row, it shows a note when activity isn't logged.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import type { EditorContent } from '../../../model/editor/editor-content';
import { EditorSession } from '../../editor-session';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { NamedEditComponent } from '../shared/named-edit.component';

@Component({
  selector: 'frontend-inputbox-row',
  imports: [ContentButtonsComponent, NamedEditComponent],
  template: `
    <frontend-named-edit label="Platzhalter:" writable [editable]="false" [name]="placeholder()" (renamed)="rename($event)" />
    <frontend-content-buttons [content]="content()" />
    @if (!isRecorded()) {
      <p>Eingaben werden nicht gespeichert: „Nutzeraktivitäten aufzeichnen“ ist in den Tasteneinstellungen aus.</p>
    }
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputboxRowComponent {
  private readonly session = inject(EditorSession);

  /**
   * Stays true while settings() gives nothing, so the note doesn't flash up before there are
   * settings to judge by.
   */
  protected readonly isRecorded = computed(() => this.session.settings()?.logActivity !== false);
  readonly content = input.required<EditorContent<'InputboxContent'>>();
  protected readonly placeholder = this.session.asItIsNow(() => this.content().content.placeholder);

  /**
   * Runs on the field's change event, so once a text is committed and not at every key.
   */
  protected rename(placeholder: string): void {
    this.content().content.placeholder = placeholder;
    this.session.contentUpdate$.next();
  }
}
