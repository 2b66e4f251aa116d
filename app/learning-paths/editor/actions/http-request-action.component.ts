/*
 * Edits the URL, headers and body template of an HTTP request action. Stored values are taken into
 * signals once at the start; from then on the signals lead, and an effect tells the parent whether
 * the URL is usable and, if so, what the whole action is. The parent can therefore feed the result
 * back into the input without resetting the fields.
 */
import { ChangeDetectionStrategy, Component, type OnInit, computed, effect, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import type { HttpRequestAction } from '../../../model/learning-paths/learning-path';
import { FormFieldComponent } from '../../../staff-kit/form/form-field.component';

type Header = HttpRequestAction['headers'][number];

/** What another system is told about a participant. */
@Component({
  selector: 'learningpath-http-request-action',
  imports: [Button, FormFieldComponent, FormsModule, InputText, Textarea],
  templateUrl: './http-request-action.component.html',
  styleUrls: ['./action-editor.css', './http-request-action.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HttpRequestActionComponent implements OnInit {
  /** What it starts from. */
  readonly existingData = input<HttpRequestAction>();
  readonly invalid = output<boolean>();
  readonly actionData = output<HttpRequestAction>();

  protected readonly url = signal('');
  protected readonly headers = signal<readonly Header[]>([]);
  protected readonly bodyTemplate = signal('');
  private readonly isUrlTouched = signal(false);
  private readonly hasValidUrl = computed(() => isWebAddress(this.url().trim()));
  protected readonly urlError = computed(() =>
    this.isUrlTouched() && !this.hasValidUrl() ? 'Bitte eine gültige URL angeben (http:// oder https://).' : '',
  );
  /**
   * Kept in the class because an Angular template would read the double braces as interpolation.
   */
  protected readonly bodyExample = '{"studentId": "{{studentId}}", "name": "{{firstName}} {{lastName}}"}';

  constructor() {
    effect(() => {
      const isValid = this.hasValidUrl();
      this.invalid.emit(!isValid);
      // With an unusable URL no data goes out, and the parent keeps the last complete action.
      // Changes to headers or body made meanwhile go out with the first run that finds the URL
      // valid again.
      if (isValid) this.actionData.emit({ url: this.url().trim(), bodyTemplate: this.bodyTemplate(), headers: [...this.headers()] });
    });
  }

  ngOnInit(): void {
    const stored = this.existingData();
    if (!stored) return;
    this.url.set(stored.url);
    this.headers.set(stored.headers);
    this.bodyTemplate.set(stored.bodyTemplate);
  }

  /**
   * Without an argument the text stays as it is and merely counts as touched, which lets the error
   * show.
   */
  protected touchUrl(url = this.url()): void {
    this.url.set(url);
    this.isUrlTouched.set(true);
  }

  protected addHeader(): void {
    this.headers.update((headers) => [...headers, { key: '', value: '' }]);
  }

  protected changeHeader(place: number, changes: Partial<Header>): void {
    // Signals compare by identity, so the list and the changed header are made anew instead of
    // being altered in place.
    this.headers.update((headers) => headers.map((header, index) => (index === place ? { ...header, ...changes } : header)));
  }

  protected removeHeader(place: number): void {
    this.headers.update((headers) => headers.filter((_, index) => index !== place));
  }
}

function isWebAddress(text: string): boolean {
  // The first check is needed because the constructor throws on text that it can't parse.
  // "localhost:8080" does parse, but its protocol is "localhost:", so it is refused.
  return URL.canParse(text) && /^https?:$/.test(new URL(text).protocol);
}
