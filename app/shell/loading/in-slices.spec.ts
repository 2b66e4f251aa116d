/*
 * Watches how many items inSlices lets through as time passes, as the list grows or shrinks and as
 * its subject changes. The limit of 20 lies above the first slice of 12 rows, but below a full
 * list.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { inSlices } from './in-slices';

const numbers = (count: number) => Array.from({ length: count }, (_, index) => index);

@Component({ template: `{{ drawn().length }}` })
class TestListComponent {
  readonly items = signal(numbers(100));
  readonly subject = signal('one page');
  readonly drawn = inSlices(this.items, this.subject);
}

it('draws a long list little by little, and begins anew only for another one', async () => {
  const fixture = TestBed.createComponent(TestListComponent);
  const { items, subject, drawn } = fixture.componentInstance;
  const all = (count: number) => expect.poll(() => drawn().length).toBe(count);
  fixture.detectChanges();
  expect(drawn().length).toBeLessThan(20);
  await all(100);

  items.set(numbers(101));
  // All 100 were drawn, and 100 + 8 covers the new one without waiting.
  expect(drawn()).toHaveLength(101);
  subject.set('another page');
  expect(drawn().length).toBeLessThan(20);
  await all(101);
  items.set(numbers(3));
  // The count is worked out only when read, so the short list must be read once. Then 3 + 8 is
  // less than 12, and the next long list begins with 12 again.
  await all(3);
  items.set(numbers(100));
  expect(drawn().length).toBeLessThan(20);
});
