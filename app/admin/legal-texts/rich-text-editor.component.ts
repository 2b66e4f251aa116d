import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  ViewEncapsulation,
  afterNextRender,
  input,
  output,
  viewChild,
} from '@angular/core';
import Quill from 'quill';
import LinkFormat from 'quill/formats/link';
import { completeLink } from './complete-link';

class CompleteLink extends LinkFormat {
  static override sanitize(address: string): string {
    return super.sanitize(completeLink(address));
  }
}
Quill.register('formats/link', CompleteLink, true);

/**
 * What a text may hold: all that the editor knows, so that nothing is lost of what was stored, but for films and formulas.
 * The kit writes their addresses into the text as they come, and with them scripts.
 */
const formats = [
  ...['header', 'font', 'size', 'bold', 'italic', 'underline', 'strike', 'script', 'color', 'background', 'code'],
  ...['align', 'direction', 'indent', 'list', 'blockquote', 'code-block', 'link', 'image'],
];

/** The toolbar, by what its controls are called; each line is a group. */
const tools: { names: Record<string, string>; entries: unknown[] }[] = [
  { entries: [{ header: [1, 2, 3, false] }], names: { 'ql-header': 'Überschrift' } },
  { entries: ['bold', 'italic', 'underline'], names: { 'ql-bold': 'Fett', 'ql-italic': 'Kursiv', 'ql-underline': 'Unterstrichen' } },
  { entries: [{ color: [] }], names: { 'ql-color': 'Schriftfarbe' } },
  {
    entries: [{ list: 'ordered' }, { list: 'bullet' }],
    names: { 'ql-list[value="ordered"]': 'Nummerierte Liste', 'ql-list[value="bullet"]': 'Aufzählung' },
  },
  {
    entries: [{ indent: '-1' }, { indent: '+1' }],
    names: { 'ql-indent[value="-1"]': 'Einzug verkleinern', 'ql-indent[value="+1"]': 'Einzug vergrößern' },
  },
  { entries: [{ align: [] }], names: { 'ql-align': 'Ausrichtung' } },
  { entries: ['link', 'clean'], names: { 'ql-link': 'Link', 'ql-clean': 'Formatierung entfernen' } },
];

/** With the Tab key people leave the text, as any other field; the toolbar moves lines in and out. */
const keysOfTheKit = ['tab', 'indent', 'outdent', 'remove tab', 'indent code-block', 'outdent code-block', 'table tab'];
const keyboard = { bindings: Object.fromEntries(keysOfTheKit.map((name) => [name, null])) };

/** Edits a formatted text as HTML: `<frontend-rich-text-editor label="Impressum" [text]="imprint" (textChange)="imprint = $event" />`. */
@Component({
  selector: 'frontend-rich-text-editor',
  template: '<div #place></div>',
  styleUrl: './rich-text-editor.component.css',
  // The kit makes its own elements.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RichTextEditorComponent {
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');

  /** Read once; afterwards the editor tells what it holds. */
  readonly text = input.required<string>();
  readonly label = input.required<string>();
  readonly textChange = output<string>();

  constructor() {
    afterNextRender(() => this.start(this.place().nativeElement));
  }

  private start(place: HTMLElement): void {
    const quill = new Quill(place, { theme: 'snow', formats, modules: { keyboard, toolbar: tools.map(({ entries }) => entries) } });
    quill.setContents(quill.clipboard.convert({ html: this.text() }), 'silent'); // pasting would take the focus
    quill.history.clear(); // else the first "undo" would empty the text
    // Hard blanks in place of all blanks would keep lines from breaking.
    quill.on('text-change', () => this.textChange.emit(quill.getSemanticHTML().replaceAll('&nbsp;', ' ')));
    place.querySelector('[data-link]')?.setAttribute('data-link', 'www.beispiel.de');
    Object.assign(quill.root, { role: 'textbox', ariaMultiLine: 'true', ariaLabel: this.label() });
    for (const { names } of tools) {
      for (const [control, name] of Object.entries(names)) nameTool(place.parentElement?.querySelector(`.${control}`), name);
    }
  }
}

/** A list of choices is a field within the control. */
function nameTool(control: Element | null | undefined, name: string): void {
  const target = control?.querySelector('.ql-picker-label') ?? control;
  target?.setAttribute('aria-label', name);
  target?.setAttribute('title', name);
}
