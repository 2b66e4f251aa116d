/*
 * Renders WebPageFrameComponent for one address at a time and checks what comes of it: the
 * restriction handed to the desktop shell, the sandbox of the frame and the loaded output.
 */
import { TestBed } from '@angular/core/testing';
import { BrowserDetectionService } from '../../core/platform/browser/browser-detection.service';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { WebPageFrameComponent } from './web-page-frame.component';

function show(url: string) {
  const restricted: unknown[] = [];
  // Leaves out the frame, so that the expectation compares plain values: address, type and list.
  const addNavigationRestriction = (_frame: unknown, ...restriction: unknown[]) => restricted.push(restriction);
  TestBed.configureTestingModule({ providers: [{ provide: DesktopShellService, useValue: { addNavigationRestriction } }] });
  const fixture = TestBed.createComponent(WebPageFrameComponent);
  fixture.componentRef.setInput('url', url);
  fixture.componentRef.setInput('restrictionType', 'Whitelist');
  fixture.componentRef.setInput('whitelist', ['https://example.org']);
  let loaded = 0;
  fixture.componentInstance.loaded.subscribe(() => loaded++);
  fixture.detectChanges();
  const frame = (fixture.nativeElement as HTMLElement).querySelector('iframe');
  // Sent by hand, so that no test depends on a site's answer. Without a frame nothing is sent and
  // isReady stays false.
  frame?.dispatchEvent(new Event('load'));
  return { frame, restricted, isReady: loaded > 0 };
}

it('keeps people on the sites that the page’s author allowed', () => {
  const { restricted, isReady } = show('about:blank#');
  expect([restricted, isReady]).toEqual([[], false]);

  // show configures the test module again, which Angular refuses once a component has been created
  // from it.
  TestBed.resetTestingModule();
  const bus = show('https://example.org/bus');
  expect([bus.restricted, bus.isReady]).toEqual([[['https://example.org/bus', 'Whitelist', ['https://example.org']]], true]);
});

// Scripts may run in this frame; with allow-same-origin as well, an uploaded file could reach the
// application's storage and document.
it('shows files from the application’s own address without its rights', () => {
  expect(show('/core/files/htmls/1').frame?.getAttribute('sandbox')).not.toContain('allow-same-origin');
});

it.each([true, false])('limits the windows that a site opens where they could lead the application away: %s', (isFirefox) => {
  // Must come before show, which creates the component.
  TestBed.overrideProvider(BrowserDetectionService, { useValue: { isFirefox: () => isFirefox } });
  const allowed = show('https://example.org/bus').frame?.getAttribute('sandbox')?.split(' ');
  expect([allowed?.includes('allow-popups'), allowed?.includes('allow-popups-to-escape-sandbox')]).toEqual([true, !isFirefox]);
});
