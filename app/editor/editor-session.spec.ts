/*
 * Checks that the list of pages, the current page and the noted places of empty pages stay
 * consistent while pages are opened, added, moved, removed and brought back. Most tests drive one
 * session and read it through `shown`, which writes a letter per page in list order with the
 * current one in capitals, so 'aBc' is three pages with the second current. The last test checks
 * instead that a change inside a record reaches computed values.
 */
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type ContentPage, createEditorPage } from '../model/editor/content-page';
import { createAudio } from '../editing/content-kinds/audio/audio-kind';
import { createText } from '../editing/content-kinds/text/text-kind';
import { fakeServices } from '../testing/core-service';
import { EditorSession } from './editor-session';
import { addContent } from '../model/editor/add-content';

describe('EditorSession', () => {
  let session: EditorSession;
  // The text decides how such a page behaves: `removeIfEmpty` lets a page with content stay, so
  // only bare pages from `createEditorPage` make room here.
  const pageWithText = () => {
    const page = createEditorPage();
    addContent(page, 0, 'TextContent', createText());
    return page;
  };
  /** The pages by the names that a test gives them, the current one in capitals. */
  const shown = (pages: Record<string, ContentPage>) =>
    session
      .contentPages()
      .map((page) => Object.keys(pages).find((name) => pages[name] === page) ?? '?')
      .map((name, index) => (index === session.currentContentPageIndex() ? name.toUpperCase() : name))
      .join('');

  beforeEach(() => {
    // The session isn't provided in root, so it has to be named here to be injectable.
    fakeServices([EditorSession]);
    session = TestBed.inject(EditorSession);
  });

  it('knows the current page whatever happens to the list', () => {
    const pages = { a: pageWithText(), b: pageWithText(), c: pageWithText(), d: pageWithText() };
    session.open([pages.a, pages.b, pages.c], 1);
    expect(shown(pages)).toBe('aBc');
    session.movePage(pages.b, 0);
    expect(shown(pages)).toBe('Bac');
    // The index counts in the list without the moved page: a and c remain, so 2 puts b behind
    // both.
    session.movePage(pages.b, 2);
    session.removePage(pages.a);
    expect(shown(pages)).toBe('cB');
    session.addPage(pages.d);
    expect(shown(pages)).toBe('cbD');
    // The turn goes to the first page, not to the neighbour b.
    session.removePage(pages.d);
    expect(shown(pages)).toBe('Cb');
    session.removePage(pages.c);
    session.removePage(pages.b);
    expect([shown(pages), session.currentContentPage()]).toEqual(['', undefined]);
    session.addPage(pages.d);
    expect(shown(pages)).toBe('D');
  });

  it('puts files in the place of an empty page, and behind any other', () => {
    const pages = { a: pageWithText(), b: createEditorPage(), c: pageWithText(), d: pageWithText(), e: pageWithText() };
    session.open([pages.a, pages.b]);
    session.addPages([pages.c]);
    expect(shown(pages)).toBe('aCb');
    session.switchPage(pages.b);
    session.addPages([pages.d, pages.e]);
    expect(shown(pages)).toBe('acDe');
  });

  it('puts files that were meant for an empty page where it was, also when others have taken its place', () => {
    const pages = { a: pageWithText(), b: createEditorPage(), c: pageWithText(), d: pageWithText(), z: pageWithText() };
    session.open([pages.a, pages.b, pages.z], 1);
    session.addPages([pages.c], pages.b);
    // b has gone, but its place 1 is noted. It returns there (abcz), d goes behind it (abdcz), and
    // it leaves again: adcz. c stays current because nobody was looking at b.
    session.addPages([pages.d], pages.b);
    expect(shown(pages)).toBe('adCz');
  });

  it('puts what comes last there, in the place of empty pages', () => {
    const pages = { a: createEditorPage(), b: pageWithText(), c: createEditorPage(), d: pageWithText(), e: pageWithText() };
    session.open([pages.a, pages.b, pages.c]);
    // d is shown first because a was current; only then may a go, and c as the empty last page.
    session.appendPages([pages.d, pages.e]);
    expect(shown(pages)).toBe('bDe');
  });

  it('keeps an empty page to which somebody has turned while others were made', () => {
    const pages = { a: pageWithText(), b: createEditorPage(), c: pageWithText() };
    session.open([pages.a]);
    session.addPage(pages.b);
    // b is empty and last, yet stays because it is current. The new page was meant for a, so it
    // doesn't take over the view either.
    session.appendPages([pages.c], pages.a);
    expect(shown(pages)).toBe('aBc');
  });

  it('has pages in the place of an empty one shown when that would have been', () => {
    const pages = { a: createEditorPage(), b: pageWithText(), c: pageWithText() };
    pages.a.displayTimeString = 'UNTIL:2027-01-08';
    session.open([pages.a]);
    session.addPages([pages.b, pages.c]);
    expect([pages.b, pages.c].map(({ displayTimeString }) => displayTimeString)).toEqual(['UNTIL:2027-01-08', 'UNTIL:2027-01-08']);
  });

  it('brings an empty page back that has made room while something was on its way to it', () => {
    const pages = { a: pageWithText(), b: createEditorPage(), c: pageWithText(), d: createEditorPage() };
    session.open([pages.a, pages.b, pages.d], 1);
    session.addPages([pages.c]);
    expect(shown(pages)).toBe('aCd');
    session.removePage(pages.d);
    // b returns to place 1 and its note is used up, so the second call adds no duplicate. d was
    // deleted by `removePage`, which notes no place.
    for (const page of [pages.b, pages.d, pages.b]) session.bringBack(page);
    expect(shown(pages)).toBe('abC');
  });

  it('has changes of its records noticed', () => {
    session.open([pageWithText()]);
    const count = computed(() => session.currentContentPageLayoutCell()?.contents.length);
    // This first read matters: it leaves a cached 1 that only a signal can make stale.
    expect(count()).toBe(1);
    addContent(session.currentContentPage()!, 0, 'AudioContent', createAudio('a'));
    // The contents grew in place, which no signal notices; without this the count would stay 1.
    session.contentUpdate$.next();
    expect(count()).toBe(2);
  });
});
