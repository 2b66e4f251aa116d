/*
 * Runs the staff table inside small host components and checks what people would read in its
 * cells, and `tablePage` on its own. `setup` queues the answers of a pretended service, and each
 * load by the host's resource takes the next one. Tests then click, search or reload and compare
 * the names shown, joined by commas. A `Subject` as answer holds a load open, so that the state in
 * between can be looked at.
 */
import { Component, computed, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TestBed } from '@angular/core/testing';
import { type Observable, Subject, of, throwError } from 'rxjs';
import { staffTable } from './staff-table';
import { tablePage } from './table-page';

interface Person {
  id: number;
  name: string;
}

/**
 * Ids follow the position, from 1. So `people('Anna', 'Zita')` has Zita under the id 2 that Bert
 * had in `people('Anna', 'Bert')`: to the table she is the same row with new contents.
 */
const people = (...names: string[]): Person[] => names.map((name, index) => ({ id: index + 1, name }));
let answers: Observable<Person[]>[] = [];

@Component({
  imports: [...staffTable],
  template: `
    <frontend-staff-table
      label="Leute"
      empty="Niemand."
      sortBy="name"
      tickBoxes
      [pageSizes]="[2]"
      [current]="current()"
      [(selection)]="selection"
    >
      <ng-template #head><th sortBy="name">Name</th></ng-template>
      <ng-container *frontendRow="let person of people; only: isFound()">
        <td>{{ person.name }}</td>
      </ng-container>
    </frontend-staff-table>
  `,
})
class PeopleComponent {
  readonly group = signal(1);
  /**
   * A new `group` puts the resource into "loading", `reload()` into "reloading"; the table empties
   * itself for the first and keeps its rows for the second. A load more than a test has queued
   * gets undefined instead of an answer.
   */
  readonly people = rxResource({ params: () => this.group(), stream: () => answers.shift()! });
  readonly search = signal('');
  /**
   * Each new search gives a new function. The table compares these by identity to notice a search
   * and go back to page 1.
   */
  readonly isFound = computed(() => {
    const search = this.search();
    return ({ name }: Person) => name.includes(search);
  });
  readonly selection = signal<readonly Person[]>([]);
  readonly current = signal<Person | undefined>(undefined);
}

beforeEach(() => vi.stubGlobal('matchMedia', () => ({ matches: false })));

async function setup(...given: Observable<Person[]>[]) {
  answers = given;
  const fixture = TestBed.createComponent(PeopleComponent);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  // Takes the last cell of each row, as tick boxes stand before the name. Notices such as
  // "Niemand." are found this way, too.
  const shown = () => [...page.querySelectorAll('tbody td:last-child')].map(({ textContent }) => textContent!.trim()).join();
  // Waits for pending loads, so it would not return while a `Subject` is still to answer; use
  // `shown` there.
  const text = async () => {
    await fixture.whenStable();
    return shown();
  };
  return { page, shown, text, screen: fixture.componentInstance };
}

describe('a table of a staff screen', () => {
  it('sorts, turns pages and finds', async () => {
    const { page, text, screen } = await setup(of(people('Zoe', 'Änne', 'Bert')));
    expect(await text()).toBe('Änne,Bert');
    // The table is already sorted by name, ascending, so one click turns the order round: Zoe,
    // Bert, Änne, two to a page.
    page.querySelector<HTMLElement>('th button')!.click();
    expect(await text()).toBe('Zoe,Bert');
    page.querySelector<HTMLElement>('.p-paginator-next')!.click();
    expect(await text()).toBe('Änne');
    screen.search.set('e'); // all have one, and the first of them are shown
    expect(await text()).toBe('Zoe,Bert');
    screen.search.set('Zo');
    expect(await text()).toBe('Zoe');
    screen.search.set('X');
    expect(await text()).toBe('Niemand.');
  });

  it('keeps people, their selection and their place while the rows are loaded anew', async () => {
    const answer = new Subject<Person[]>();
    const { page, shown, text, screen } = await setup(of(people('Anna', 'Bert', 'Cem')), answer);
    // Ticks the rows of both pages, Cem on the second included.
    page.querySelector<HTMLElement>('thead input')!.click();
    expect(screen.selection()).toHaveLength(3);
    screen.people.reload();
    // Starts the second load now. A `Subject` doesn't repeat what it sent before somebody
    // subscribed, so the answer below would be lost otherwise.
    TestBed.tick();
    expect(shown()).toBe('Anna,Bert');
    const renewed = people('Anna', 'Zita');
    screen.current.set(renewed[1]);
    // Sorted, these are Anna, Olaf, Zita. Zita has index 2, which with two rows a page is page 2,
    // and `current` leads there. Of the selected ids 1, 2 and 3 the last has gone, so Anna and
    // Zita stay selected in their new form.
    answer.next([...renewed, { id: 9, name: 'Olaf' }]);
    answer.complete();
    expect(await text()).toBe('Zita');
    expect(screen.selection()).toEqual(renewed);
  });

  it('never shows the people of one group for those of another', async () => {
    const answer = new Subject<Person[]>();
    const { shown, text, screen } = await setup(of(people('Anna')), answer);
    expect(await text()).toBe('Anna');
    screen.group.set(2);
    // The answer is still out, so this polls instead of waiting for the fixture to settle.
    await vi.waitFor(() => expect(shown()).toContain('Wird geladen'));
    answer.next(people('Bert'));
    answer.complete();
    expect(await text()).toBe('Bert');
  });

  it('asks anew when people come back to its tab', async () => {
    const observers: ResizeObserverCallback[] = [];
    const resizeTo = (width: number) =>
      observers.forEach((observer) => observer([{ contentRect: { width } } as ResizeObserverEntry], null!));
    // Has to be in place before the table is created. Sizes are reported by `resizeTo` alone.
    vi.stubGlobal(
      'ResizeObserver',
      class {
        constructor(callback: ResizeObserverCallback) {
          observers.push(callback);
        }
        observe() {}
        disconnect() {}
      },
    );
    const { text } = await setup(of(people('Anna')), of(people('Anna', 'Bert')));
    // A width of 0 stands for a hidden tab. Had one of these changes loaded anew, the second
    // answer would be used up and Bert would show too early.
    for (const width of [800, 900, 0]) resizeTo(width);
    expect(await text()).toBe('Anna');
    resizeTo(900);
    expect(await text()).toBe('Anna,Bert');
  });

  it('says how many of those selected a search hides', async () => {
    const { page, text, screen } = await setup(of(people('Anna', 'Bert', 'Cem')));
    page.querySelector<HTMLElement>('thead input')!.click();
    screen.search.set('Anna');
    // Of three selected rows the search leaves one, hence the 2 in the notice; the selection
    // itself keeps all three.
    expect(await text()).toBe('Anna');
    expect(page.querySelector('[role=status]')?.textContent).toContain('2 ausgewählte Einträge sind ausgeblendet');
    expect(screen.selection()).toHaveLength(3);
  });

  it('says when nothing could be loaded, and tries again', async () => {
    const { page, text } = await setup(
      throwError(() => new Error()),
      of(people('Anna')),
    );
    expect(await text()).toContain('Die Einträge konnten nicht geladen werden.');
    page.querySelector<HTMLElement>('.notice-button')!.click();
    expect(await text()).toBe('Anna');
  });
});

it('chooses rows by click, and shows what belongs to them', async () => {
  @Component({
    imports: [...staffTable],
    template: `
      <frontend-staff-table label="Leute" selectByClick="several" [(selection)]="selection">
        <ng-template #head><th>Name</th></ng-template>
        <ng-container *frontendRow="let person of people">
          <td>{{ person.name }}</td>
        </ng-container>
        <p *frontendDetails="let person of people">Mehr von {{ person.name }}</p>
      </frontend-staff-table>
    `,
  })
  class ListComponent {
    /**
     * A plain array instead of a resource: the table counts it as loaded at once.
     */
    readonly people = people('Anna', 'Bert');
    readonly selection = signal<readonly Person[]>([]);
  }
  const fixture = TestBed.createComponent(ListComponent);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const { people: rows, selection } = fixture.componentInstance;
  const page = fixture.nativeElement as HTMLElement;
  const [anna, bert] = page.querySelectorAll('tbody tr');
  // The button opens the details. A click on a control within a row doesn't choose the row, so the
  // selection stays empty.
  anna.querySelector('button')!.click();
  await fixture.whenStable();
  expect(page.textContent).toContain('Mehr von Anna');
  expect(selection()).toEqual([]);
  // Sent to the row itself, not to a control in it, so it chooses. Ctrl then adds Bert, and a
  // click without it leaves Bert alone.
  anna.dispatchEvent(new MouseEvent('click'));
  bert.dispatchEvent(new MouseEvent('click', { ctrlKey: true }));
  expect(selection()).toEqual(rows);
  bert.dispatchEvent(new MouseEvent('click'));
  expect(selection()).toEqual([rows[1]]);
});

it('asks a service for the first page of each new search', () => {
  const search = signal('a');
  const page = TestBed.runInInjectionContext(() => tablePage(search));
  expect(page()).toBeUndefined();
  page.set({ page: 3, pageSize: 10, orderBy: 'name', orderDirection: 'asc' });
  search.set('b');
  // Nothing is rendered between setting the search and reading the page, so the reset must already
  // show on reading. Size and order outlast the search.
  expect(page()).toEqual({ page: 1, pageSize: 10, orderBy: 'name', orderDirection: 'asc' });
});
