/*
 * Checks how an icon fetches, shares, swaps and colours its drawing, with HTTP answers given by
 * hand. setup() creates the first icon and returns the means to create more in the same injector,
 * so that they share one IconFiles and its stored drawings.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { IconComponent } from './icon.component';

function setup(inputs: Record<string, unknown>) {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const server = TestBed.inject(HttpTestingController);
  const create = (values: Record<string, unknown>) => {
    const fixture = TestBed.createComponent(IconComponent);
    const change = (changed: Record<string, unknown>) => {
      // All inputs are set before change detection runs, because the required name is read there.
      for (const [name, value] of Object.entries(changed)) fixture.componentRef.setInput(name, value);
      fixture.detectChanges();
    };
    change(values);
    return { box: fixture.nativeElement.querySelector('.icon-box') as HTMLElement, change };
  };
  // The path carries the file's name as its id, which tells the tests whose drawing is shown.
  // expectOne fails unless exactly one such request is open, so each answer also proves that the
  // file was asked for.
  const answer = (name: string, text = `<svg xmlns="http://www.w3.org/2000/svg"><path id="${name}"/></svg>`) =>
    server.expectOne(`assets/icons/${name}.svg`).flush(text);
  return { ...create(inputs), create, server, answer };
}

it('shows the drawing inline, in the given size from the start', () => {
  const { box, answer } = setup({ name: 'home', size: 30 });
  expect([box.style.width, box.style.height]).toEqual(['30px', '30px']);
  answer('home');
  expect(box.querySelector('svg #home')).not.toBeNull();
});

it('fetches a file once for all icons that show it, and again after a failure', () => {
  const { answer, create, server } = setup({ name: 'home' });
  answer('home');
  // Nothing is answered here: the stored drawing is replayed while the second icon is created.
  expect(create({ name: 'home' }).box.querySelector('#home')).not.toBeNull();
  const logged = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  create({ name: 'gone' });
  server.expectOne('assets/icons/gone.svg').flush('', { status: 404, statusText: 'Not Found' });
  create({ name: 'gone' });
  // shareReplay doesn't keep an error, so the third icon starts a new request, and this answer
  // finds it.
  answer('gone');
  expect(logged).toHaveBeenCalledOnce();
  logged.mockRestore();
});

it('keeps what it showed when the next file holds no drawing', () => {
  const { box, answer, change } = setup({ name: 'home' });
  answer('home');
  const logged = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  change({ name: 'missing' });
  answer('missing', '<!doctype html><html lang="de"><body>Start</body></html>');
  // The root element isn't "svg", so parsing throws and replaceChildren is never reached.
  expect(box.querySelector('#home')).not.toBeNull();
  expect(logged).toHaveBeenCalledOnce();
  logged.mockRestore();
});

it('changes its colour classes with its inputs', () => {
  const { box, change } = setup({ name: 'home', color: 'red', hoverColor: 'dadez-orange', additionalClasses: 'a b' });
  expect([...box.classList]).toEqual(
    expect.arrayContaining(['color-red-normal', 'color-dadez-orange-hover', 'color-gray-disabled', 'a', 'b']),
  );
  change({ color: 'black' });
  // Black adds no class, so the red one disappears without a successor.
  expect(box.className).not.toContain('color-red');
});
