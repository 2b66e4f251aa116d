import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input, signal } from '@angular/core';
import { AutoFocus } from 'primeng/autofocus';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import type { EditorContent } from '../../../model/editor/editor-content';
import { NEW_TEXT } from '../../../editing/content-kinds/text/text-kind';
import type { TextContentRecord, TextStyleRecord } from '../../../model/mappers/records/media.record';
import { textFormats } from '../../../model/options/text-format-labels';
import { EditorService } from '../../editor.service';
import { EditorSession } from '../../editor-session';
import { ContentActions } from '../content-actions';
import { IconChoiceComponent, type IconOption } from '../shared/icon-choice.component';
import { TextLookComponent } from '../shared/text-look.component';

const positions: IconOption<string>[] = [
  { value: 'Top', label: 'Text über Inhalt', icon: 'custom-icon-align-vertical-top' },
  { value: 'Center', label: 'Text mittig', icon: 'custom-icon-align-vertical-center' },
  { value: 'Bottom', label: 'Text unter Inhalt', icon: 'custom-icon-align-vertical-bottom' },
];

/** Longer texts are allowed, but hard to read on a page. */
const LONG = 255;
const MOST_LINES = 5;

@Component({
  selector: 'frontend-text-row',
  imports: [AutoFocus, Button, IconChoiceComponent, TextLookComponent, Tooltip],
  templateUrl: './text-row.component.html',
  styleUrl: './text-row.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextRowComponent {
  private readonly editorService = inject(EditorService);
  protected readonly actions = inject(ContentActions);

  readonly content = input.required<EditorContent<'TextContent'>>();
  private readonly session = inject(EditorSession);
  protected readonly record = this.session.asItIsNow(() => this.content().content);

  protected readonly positions = positions;
  protected readonly formats = textFormats;
  protected readonly isLong = computed(() => this.record().text.length > LONG);
  /** After Enter there is room for what comes next. */
  private readonly hasNewLine = signal(false);
  protected readonly lines = computed(() => Math.min(this.record().text.split('\n').length + Number(this.hasNewLine()), MOST_LINES));

  constructor() {
    // A field that goes with the focus in it may tell nobody: a touch on the canvas leaves the focus there.
    inject(DestroyRef).onDestroy(() => this.editorService.textBoxFocused$.value && this.setFocused(false));
  }

  protected startWriting(field: HTMLTextAreaElement): void {
    this.setFocused(true);
    // What is typed takes the place of words that only hold it, and of no others.
    if (this.record().text === NEW_TEXT) field.select();
  }

  protected write(text: string): void {
    this.change({ text });
  }

  protected addLine(): void {
    this.hasNewLine.set(true);
  }

  protected toggle(format: 'bold' | 'italic' | 'underline'): void {
    this.restyle({ [format]: !this.record().style[format] });
  }

  /** Without a size the text goes to the middle. */
  protected restyle(changes: Partial<Omit<TextStyleRecord, 'scale'>> & { scale?: number | null }): void {
    if (changes.scale === null) this.change({ position: 'Center' });
    else this.change({ style: { ...this.record().style, ...(changes as Partial<TextStyleRecord>) } });
  }

  protected change(changes: Partial<TextContentRecord>): void {
    Object.assign(this.content().content, changes);
    this.actions.onTextContentChange(this.content());
  }

  /** Keys belong to the text meanwhile. */
  protected setFocused(isFocused: boolean): void {
    this.editorService.textBoxFocused$.next(isFocused);
    if (isFocused) return;
    this.hasNewLine.set(false);
    // Nobody sees the empty lines behind a pasted text, but they would take the picture's room.
    const text = this.record().text.trimEnd();
    if (text !== this.record().text) this.write(text);
  }
}
