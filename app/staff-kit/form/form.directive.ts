import { Directive, Injector, afterNextRender, inject, signal } from '@angular/core';

/** A field as its form sees it. */
export interface CheckedField {
  readonly element: HTMLElement;
  isWrong(): boolean;
  focus(): void;
}

/**
 * Holds the fields (`frontend-form-field`) of a form together: what is wrong with them is said when somebody first tries to
 * save. Dialogs with `frontend-dialog-frame` are forms already; elsewhere write
 * `<section frontendForm #form="frontendForm">`, and on the button `(onClick)="form.check() && save.run()"`.
 */
@Directive({ selector: '[frontendForm]', exportAs: 'frontendForm' })
export class FormDirective {
  private readonly injector = inject(Injector);
  private readonly fields = new Set<CheckedField>();
  private readonly tried = signal(false);
  readonly isTried = this.tried.asReadonly();

  /** Says whether everything is right. Otherwise the messages appear, and the first field concerned has the focus. */
  check(): boolean {
    this.tried.set(true);
    const [first] = [...this.fields].filter((field) => field.isWrong()).sort(byPlace);
    // Whoever can't see reads the message with the field, so it must be there before.
    if (first) afterNextRender(() => first.focus(), { injector: this.injector });
    return !first;
  }

  /** Gives the way to take the field out again. */
  add(field: CheckedField): () => void {
    this.fields.add(field);
    return () => this.fields.delete(field);
  }
}

function byPlace(a: CheckedField, b: CheckedField): number {
  return a.element.compareDocumentPosition(b.element) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;
}
