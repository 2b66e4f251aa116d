/*
 * Renders a page with a single text as the face of a tile and checks that this text is all that
 * can be read.
 */
import { TestBed } from '@angular/core/testing';
import { fakeServices } from '../../testing/core-service';
import { LayoutCell } from '../../model/board/layout-cell';
import { LayoutContent } from '../../model/board/layout-content';
import { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import { CompositionContent } from '../../model/contents/composition-content';
import { TextContent } from '../../model/contents/text-content';
import { ContentDisplayComponent } from './content-display.component';

const style = { bold: true, italic: false, underline: false, fontFamily: 'Arial, sans-serif', scale: 1, color: 'navy' };

it('shows a tile', () => {
  // Comes before `createComponent`, since TestBed takes no other providers once it has created
  // something.
  fakeServices();
  const fixture = TestBed.createComponent(ContentDisplayComponent);
  const content = new CompositionContent(1, [], [new TextContent('Bus', 'Center', style)]);
  // The numbers 1 to 2 are grid lines, so the cell fills the only column and the only row.
  const page = new PanelContentDescriptor(0, 0, null, null, undefined, undefined, undefined, undefined,
    new LayoutContent(1, '1fr', '1fr', [new LayoutCell(1, content, 1, 2, 1, 2)]));
  // Both inputs are set before the first change detection, so `ngOnChanges` finds the page and its
  // text together.
  fixture.componentRef.setInput('isPanelContent', true);
  fixture.componentRef.setInput('contentDescriptor', page);
  fixture.detectChanges();
  expect(fixture.nativeElement.textContent.trim()).toBe('Bus');
});
