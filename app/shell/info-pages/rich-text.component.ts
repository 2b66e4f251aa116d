import { ChangeDetectionStrategy, Component, computed, inject, input, ViewEncapsulation } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { cleanHtml } from './clean-html';

/** Shows a text as the rich-text editor wrote it; nothing in it can run. */
@Component({
  selector: 'frontend-rich-text',
  template: '<div class="text" [innerHTML]="html()"></div>',
  styleUrl: './rich-text.component.css',
  // Styles of its own wouldn't reach the text's elements.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RichTextComponent {
  private readonly sanitizer = inject(DomSanitizer);

  readonly text = input.required<string>();
  /** Cleaned here, since the framework's own cleaning removes the colours, too. */
  protected readonly html = computed(() => {
    const html = cleanHtml(this.text());
    // The editor writes blanks that no line can break at.
    return this.sanitizer.bypassSecurityTrustHtml(html.replaceAll('&nbsp;', ' '));
  });
}
