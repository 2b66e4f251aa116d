/*
 * Mounts a small form and follows one failed attempt to save: the button calls `check` of the form
 * directive, the errors held back until then appear, and the first wrong field takes the focus. On
 * the way it checks that label, hint and error are tied to the control through ARIA attributes.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { FormDirective } from './form.directive';
import { FormFieldComponent } from './form-field.component';

@Component({
  imports: [FormDirective, FormFieldComponent, FormsModule, Select],
  template: `
    <section frontendForm #form="frontendForm">
      <frontend-form-field label="Name" hint="So heißt die Liste."><input [(ngModel)]="name" /></frontend-form-field>
      <frontend-form-field label="Gruppe" [error]="group() ? '' : 'Gruppe ist erforderlich.'">
        <p-select [options]="['Küche']" [(ngModel)]="group" />
      </frontend-form-field>
      <frontend-form-field label="Passwort" live [error]="['Zu kurz.', 'Ohne Zahl.']"><input /></frontend-form-field>
      <button (click)="isSaved.set(form.check())">Speichern</button>
    </section>
  `,
})
class ListFormComponent {
  readonly name = signal('');
  readonly group = signal<string | undefined>(undefined);
  readonly isSaved = signal(false);
}

it('tells what is missing once somebody tries to save, and leads there', async () => {
  const fixture = TestBed.createComponent(ListFormComponent);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  // Only elements within the document can take the focus or be found by `document.getElementById`.
  document.body.append(page);
  const group = page.querySelector('p-select [role="combobox"]')!;
  // Follows the ids in an ARIA attribute to the texts they stand for, as a screen reader does.
  const textOf = (name: string, element = group) =>
    (element.getAttribute(name) ?? '')
      .split(' ')
      .map((id) => document.getElementById(id)?.textContent?.trim())
      .join(' ');
  // "Passwort" is `live` and shows its errors at once, whereas "Gruppe" waits for the first
  // attempt.
  expect(page.textContent).toContain('Zu kurz.');
  expect(textOf('aria-labelledby')).toBe('Gruppe');
  expect(textOf('aria-describedby', page.querySelector('input')!)).toBe('So heißt die Liste.');
  expect(page.textContent).not.toContain('Gruppe ist erforderlich.');

  page.querySelector('button')!.click();
  await fixture.whenStable();
  expect(fixture.componentInstance.isSaved()).toBe(false);
  // "Name" has no error and "Passwort" stands further down, so "Gruppe" is the first wrong field.
  expect(document.activeElement).toBe(group);
  expect(textOf('aria-describedby')).toBe('Gruppe ist erforderlich.');
  expect(group.getAttribute('aria-invalid')).toBe('true');
});
