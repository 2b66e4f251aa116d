/*
 * Checks the cell colours, the pointer feedback, the loading of designs and the gradient helpers
 * of DisplayGridService, partly through a rendered GridEditorPreviewComponent. Most calls go
 * straight to the service with small boards whose colours can be worked out by hand. The rendered
 * test and the design test set up state in GridEditorService first, because the component and the
 * service both read or write it there. HTTP answers are flushed by hand, so the order of the
 * expectations is the order of the requests.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { GridEditorService } from '../../core/boards/design/grid-editor.service';
import { UserService } from '../../core/session/current-user/user.service';
import { ColorConfig } from '../../model/board/color-config';
import { PanelColor } from '../../model/board/panel-color';
import { fakeServices } from '../../testing/core-service';
import { DisplayGridService } from './display-grid.service';
import { GridEditorPreviewComponent } from './grid-editor-preview.component';

/**
 * Three different names for each colour, so that a test can tell from the string alone whether the
 * normal, hovered or pressed one was taken.
 */
const colors = ['red', 'green', 'blue'].map((color) => new PanelColor(color, `light${color}`, `dark${color}`));
const config = (isAlternating: boolean, byColumn = false) => new ColorConfig(colors, isAlternating, '', 1, byColumn);

describe('the preview of a board', () => {
  let service: DisplayGridService;
  // The service keeps the hovered and pressed cell in signals. TestBed gives a new instance to
  // each test, so one test's pointer doesn't colour the next one's cells.
  beforeEach(() => {
    fakeServices([provideRouter([]), { provide: UserService, useValue: {} }]);
    service = TestBed.inject(DisplayGridService);
  });

  // With 3 + 1 columns, index 4 is column 0 of row 1: green by row, but red by column. Index 12 is
  // row 3, and 3 % 3 leads back to red; as the board has 2 rows, it also gets the border.
  it.each([
    ['one colour', config(false), ['red', 'red', 'red', 'red']],
    ['a colour for each row', config(true), ['red', 'red', 'green', 'red']],
    ['a colour for each column', config(true, true), ['red', 'green', 'red', 'red']],
  ])('shows %s, and marks the editing space', (_, template, expected) => {
    // Three columns and one beside them; the last cell lies in the fourth row.
    const styles = [0, 1, 4, 12].map((index) => service.getCellStyles(index, template, 3, 2, 1));
    expect(styles.map((style) => style['background-color'])).toEqual(expected);
    expect(styles.map(({ border }) => !!border)).toEqual([false, false, false, true]);
    // Index 3 is column 3 of the first row, just past the three columns of the board, so it is
    // marked by its column rather than its row.
    expect(service.getCellStyles(3, template, 3, 2, 1)['border']).toBe('4px solid red');
  });

  it('answers to the pointer like the tiles', () => {
    const color = () => service.getCellStyles(0, config(false), 1, 1, 0)['background-color'];
    // The order matters: after the release the pointer is still over the cell, so the hover colour
    // returns before leaving brings back the normal one.
    const seen = (['enter', 'down', 'up', 'leave'] as const).map((interaction) => {
      service.onCellInteraction(0, interaction);
      return color();
    });
    expect(seen).toEqual(['lightred', 'darkred', 'lightred', 'red']);
  });

  it('turns a wide board over on upright screens', () => {
    const editor = TestBed.inject(GridEditorService);
    editor.rows.set(2);
    editor.columns.set(4);
    editor.editingRows.set(1);
    editor.selectedConfig$.next(config(true, true));
    const fixture = TestBed.createComponent(GridEditorPreviewComponent);
    const shown = () => {
      fixture.detectChanges();
      const cells: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('.cell')];
      return cells.map(({ style }) => style.backgroundColor);
    };
    // Two rows and one editing row, times four columns.
    expect(shown()).toHaveLength(12);
    fixture.componentRef.setInput('verticalMode', true);
    // Turned over, the board is 2 wide and 4 high without the editing row. Each shown row holds
    // one former column, so colours come in pairs, and the fourth column starts again at red.
    expect(shown()).toEqual(['red', 'red', 'green', 'green', 'blue', 'blue', 'red', 'red']);
    editor.hideGrid.set(true);
    expect(shown()).toEqual([]);
  });

  it('shows the design that the board will have', () => {
    const http = TestBed.inject(HttpTestingController);
    const editor = TestBed.inject(GridEditorService);
    editor.colorConfigs$.next([config(false), config(false).with({ templateId: 2 })]);
    const shown = () => [editor.gridBackgroundEditor.solidBackground$.value, editor.selectedConfig$.value?.templateId];
    const answer = (id: number, gridDesign?: object) => http.expectOne(`http://core/grids/${id}`).flush({ data: { id, gridDesign } });
    const design = { gridId: 1, templateId: 2, gridBackground: { type: 'solid', solidColor: '#123456' } };

    service.changeToParentDesign(5, true).subscribe();
    // The board above is asked for first; its design can be requested only once this id has come.
    http.expectOne('http://core/grids/parent/5').flush(4);
    expect(service.isLoadingDesign()).toBe(true);
    answer(4, design);
    expect(shown()).toEqual(['#123456', 2]);
    expect(service.isLoadingDesign()).toBe(false);

    // The design names board 1 and not 5, so it is dropped: the background becomes white and the
    // first template is chosen.
    service.changeToParentDesign(5, false).subscribe();
    answer(5, design); // inherited, not its own
    expect(shown()).toEqual(['#ffffff', 1]);

    service.changeToParentDesign(5, true).subscribe();
    // A failed request leaves both values as the step before set them.
    http.expectOne('http://core/grids/parent/5').flush('', { status: 500, statusText: 'Error' });
    expect(shown()).toEqual(['#ffffff', 1]);
  });

  it('finds the pointer on the bar of a gradient', () => {
    const bar = document.createElement('div');
    // An element outside the document has no size, so the bar gets one: (150 - 100) / 200 is 25 %.
    bar.getBoundingClientRect = () => ({ left: 100, width: 200 }) as DOMRect;
    expect(service.calculateSliderValue(new MouseEvent('mousemove', { clientX: 150 }), bar)).toBe(25);
    expect(service.calculateSliderValue(new KeyboardEvent('keydown'), bar)).toBe(0);
    expect(service.calculateSliderValue(new MouseEvent('mousemove', { clientX: 150 }), undefined)).toBe(0);
  });

  it.each([
    [[100], [95, 100]],
    [
      [0, 60],
      [0, 60, 100],
    ],
  ])('makes room for one more stop behind %j', (before, after) => {
    const stops = service.addGradientColor(before.map((percentage) => ({ color: '#000000', percentage })));
    expect(stops.map(({ percentage }) => percentage)).toEqual(after);
  });
});
