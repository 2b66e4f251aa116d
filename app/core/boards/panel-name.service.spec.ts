/*
 * Feeds PanelNameService with pages built by hand and checks the name it publishes, what the panel
 * is to say and what is stored. A test opens a panel with its stored name, then lets pages add
 * what they offer; shown follows name$ at once, because its subject emits synchronously.
 * PanelService is a stub, so no request is sent.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import type { ContentType } from '../../model/contents/content-type';
import { type ContentPage, createEditorPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import { aPanel } from '../../testing/a-panel';
import { PanelNameService } from './panel-name.service';
import { PanelService } from './panel.service';

const updateName = vi.fn(() => of(undefined));

describe('PanelNameService', () => {
  let names: PanelNameService;
  let shown: string | undefined;
  const pageWith = (...contents: [ContentType, object][]): ContentPage => {
    const page = createEditorPage();
    page.layout.cells[0].contents = contents.map(([type, content], index) => ({ id: `${index}`, type, content }) as EditorContent);
    return page;
  };
  const open = (id: number, name: string, isAutomaticName = true) => names.open(aPanel({ id, name, settings: { isAutomaticName } }));

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [{ provide: PanelService, useValue: { updateName } }] });
    names = TestBed.inject(PanelNameService);
    names.name$.subscribe((name) => (shown = name));
  });

  it('names a panel after its text, else after its picture, unless somebody has named it', () => {
    open(7, '');
    const page = pageWith(['PictureContent', {}], ['TextContent', { text: 'Hallo' }]);
    page.layout.cells[0].newFiles = { 0: { type: 'PictureContent', file: new File([], 'urlaub.2024.png') } };
    names.updateNameFromContentPage(page);
    expect(shown).toBe('Hallo');
    // Takes away the text, which is last in the list. The next update has to overwrite the text's
    // name from before, or Hallo would stay.
    page.layout.cells[0].contents.pop();
    names.updateNameFromContentPage(page);
    expect(shown).toBe('urlaub.2024');
    names.setManualName('Ostsee');
    names.updateNameFromContentPage(page);
    expect(shown).toBe('Ostsee');
    // The page was read while the manual name was showing, so the picture's name is there again
    // without another update.
    names.unsetManualName();
    expect(shown).toBe('urlaub.2024');
  });

  it.each([
    ['https://www.example.org/a', 'example'],
    ['http://spiele.example.org', 'spiele.example'],
  ])('calls a panel that shows %s %s', (url, name) => {
    open(7, '');
    names.updateNameFromContentPage(pageWith(['WebContent', { url }]));
    expect(shown).toBe(name);
  });

  it.each<[string, [ContentType, object][]]>([
    ['Wetter in Berlin', [['WidgetContent', { weather: { location: { locationPrefix: 'in', location: 'Berlin' } } }]]],
    ['Uhr', [['WidgetContent', { dateTime: { type: 1 } }]]],
    ['Video', [['YouTubeContent', {}]]],
    [
      'Öffnungszeiten',
      [
        ['TextContent', { text: ' ' }],
        ['AudioContent', { transcriptionData: { text: 'Öffnungszeiten\nMontag' } }],
      ],
    ],
  ])('calls a panel "%s" after what people see or hear there', (name, contents) => {
    // Taste and a number count as no name. With a stored name such as Heute, the clock would not
    // become Uhr on the first page.
    open(7, 'Taste 7');
    names.updateNameFromContentPage(pageWith(...contents));
    expect(shown).toBe(name);
  });

  it('calls a clock as staff have called it, until something else takes its place', () => {
    const clock: [ContentType, object] = ['WidgetContent', { dateTime: { type: 1 } }];
    const weather: [ContentType, object] = ['WidgetContent', { weather: { location: { locationPrefix: 'in', location: 'Berlin' } } }];
    const speech = (text: string): [ContentType, object] => ['AudioContent', { transcriptionData: { text } }];
    // Passing true keeps speech from naming the panel. The same id is opened each time, which
    // keeps the sources of the run before, so the empty page after Haus must clear the weather's
    // name.
    const names7 = (name: string, ...pages: [ContentType, object][][]) => {
      open(7, name);
      return pages.map((contents) => {
        names.updateNameFromContentPage(pageWith(...contents), true);
        return shown;
      });
    };
    // The text is gone, the speech still follows the name.
    expect(names7('Heute', [clock, speech('Heute')], [weather, speech('Heute')])).toEqual(['Heute', 'Wetter in Berlin']);
    expect(names7('Uhr', [clock, speech('Uhr')], [weather, speech('Uhr')])).toEqual(['Uhr', 'Wetter in Berlin']);
    // The first page has no kind, which is kept as an empty string, so the clock counts as a
    // change and replaces Haus.
    expect(names7('Haus', [], [clock])).toEqual(['Haus', 'Uhr']);
    names.updateNameFromContentPage(pageWith(['YouTubeContent', {}], speech('Mein Lied')));
    expect(shown).toBe('Mein Lied');
  });

  // Apfel.svg, then Birne.svg: Apfel is among the file names seen and Birne has no three digits in
  // a row, so Birne is said. IMG_2034 has them, so undefined leaves the speech alone.
  it.each([
    ['its word for a photo whose text is gone', 'Apfel', ['IMG_2034.jpg'], undefined],
    ['its word for a better photo', 'Apfel', ['IMG_2034.jpg', 'IMG_3001.jpg'], undefined],
    ['the name of the next picture where it has said that of the former', 'Apfel', ['Apfel.svg', 'Birne.svg'], 'Birne'],
    ['its word where the next picture has none', 'Apfel', ['Apfel.svg', 'IMG_2034.jpg'], undefined],
  ])('has the panel say %s', (_case, said, files, expected) => {
    open(7, said);
    for (const file of files) {
      const page = pageWith(['PictureContent', {}]);
      page.layout.cells[0].newFiles = { 0: { type: 'PictureContent', file: new File([], file) } };
      names.updateNameFromContentPage(page);
    }
    expect(names.nameToSay(said)).toBe(expected);
    names.setManualName('Obst');
    expect(names.nameToSay(said)).toBe('Obst');
  });

  it('keeps a stored name while nothing else names the panel, and takes none from the panel before', () => {
    open(7, 'Sortieren');
    names.updateNameFromContentPage(pageWith(['OrderingTaskContent', {}]));
    expect(shown).toBe('Sortieren');
    names.setAudioContentName('Klingel');
    // Another id drops Klingel from the sources; the empty stored name then gives undefined.
    open(8, '');
    expect(shown).toBeUndefined();
    // No subscription is needed: the stub is called while sendUpdate builds its result.
    names.sendUpdate(8);
    expect(updateName).toHaveBeenLastCalledWith(8, 'Taste 8');
  });
});
