/*
 * Renders one string through the rich-text component and compares the resulting markup exactly.
 * Class, colour, empty paragraph and link target survive, hard blanks become plain ones, and the
 * error handler and the script are gone.
 */
import { TestBed } from '@angular/core/testing';
import { RichTextComponent } from './rich-text.component';

it('keeps what the editor wrote, lets long lines wrap, and runs nothing', () => {
  const fixture = TestBed.createComponent(RichTextComponent);
  fixture.componentRef.setInput(
    'text',
    '<p class="ql-align-center" style="color: red;">Haus&nbsp;am&nbsp;See</p><p></p>' +
      '<a href="https://example.org" target="_blank">Mehr</a><img src="x" onerror="alert(1)"><script>alert(1)</script>',
  );
  fixture.detectChanges();
  const text = fixture.nativeElement.querySelector('.text') as HTMLElement;
  expect(text.innerHTML).toBe(
    '<p class="ql-align-center" style="color: red;">Haus am See</p><p></p>' +
      '<a href="https://example.org" target="_blank">Mehr</a><img src="x">',
  );
});
