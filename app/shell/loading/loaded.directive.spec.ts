/*
 * Puts the loading directive on a list whose resource takes its answers from a queue that the
 * tests fill. This way a test decides when contents come, change, fail or turn out to be empty,
 * and reads the page's text after each step.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TestBed } from '@angular/core/testing';
import { type Observable, Subject, of, throwError } from 'rxjs';
import { LoadedDirective } from './loaded.directive';

/**
 * One stream per load, in order; a retry takes the next.
 */
let answers: Observable<string[]>[] = [];

@Component({
  imports: [LoadedDirective],
  template: `
    <ul *frontendLoaded="names; let names; failure: 'Die Namen konnten nicht geladen werden.'; empty: 'Noch keine Namen.'">
      @for (name of names; track name) {
        <li>{{ name }};</li>
      }
    </ul>
  `,
})
class NamesComponent {
  readonly names = rxResource({ stream: () => answers.shift()! });
}

async function setup(...given: Observable<string[]>[]) {
  // Must be filled before the component loads for the first time.
  answers = given;
  const fixture = TestBed.createComponent(NamesComponent);
  const page = fixture.nativeElement as HTMLElement;
  // Waits until loading has settled, then evens out the white space of the template.
  const text = async () => {
    await fixture.whenStable();
    return page.textContent?.replace(/\s+/g, ' ').trim();
  };
  fixture.autoDetectChanges();
  return { page, text, fixture };
}

describe('contents that have to be loaded', () => {
  it('come when they are there, and follow changes', async () => {
    const answer = new Subject<string[]>();
    const { text, fixture } = await setup(answer);
    // Read directly, because text() would wait for the answer that hasn't been given yet.
    expect(fixture.nativeElement.textContent).toContain('Wird geladen');
    answer.next(['Anna']);
    expect(await text()).toBe('Anna;');
    // The same stream emits again: the list has to follow without a new load.
    answer.next(['Anna', 'Bert']);
    expect(await text()).toBe('Anna;Bert;');
  });

  it('can be asked for again after a failure, and say when there are none', async () => {
    const { page, text } = await setup(
      throwError(() => new HttpErrorResponse({ status: 0 })),
      of([]),
    );
    expect(await text()).toMatch(/^Die Namen konnten nicht geladen werden. Es gibt gerade keine Verbindung/);
    // The retry runs the stream function again, which now finds the empty list at the head of the
    // queue.
    page.querySelector('button')!.click();
    expect(await text()).toBe('Noch keine Namen.');
  });
});
