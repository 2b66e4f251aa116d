import { Directive, type Resource, TemplateRef, inject, input } from '@angular/core';

/** What a table shows: the rows themselves, or the resource that loads them. */
export type TableRows<T> = readonly T[] | Resource<readonly T[] | undefined>;

interface RowContext<T> {
  $implicit: T;
}

/** The cells of a row: `<ng-container *frontendRow="let user of users"><td>{{ user.name }}</td></ng-container>`. */
@Directive({ selector: '[frontendRow]' })
export class RowDirective<T> {
  readonly template = inject<TemplateRef<RowContext<T>>>(TemplateRef);
  readonly frontendRowOf = input.required<TableRows<T>>();
  /** Says of each row whether it is shown: `*frontendRow="let user of users; only: isFound()"`. */
  readonly frontendRowOnly = input<(row: T) => boolean>();

  /** Tells templates the type of the rows. */
  static ngTemplateContextGuard<T>(_directive: RowDirective<T>, _context: unknown): _context is RowContext<T> {
    return true;
  }
}

/** What a row shows below itself once it is expanded: `<div *frontendDetails="let user of users">…</div>`. */
@Directive({ selector: '[frontendDetails]' })
export class DetailsDirective<T> {
  readonly template = inject<TemplateRef<RowContext<T>>>(TemplateRef);
  /** Only tells the type of the rows; they come from `frontendRow`. */
  readonly frontendDetailsOf = input.required<TableRows<T>>();

  static ngTemplateContextGuard<T>(_directive: DetailsDirective<T>, _context: unknown): _context is RowContext<T> {
    return true;
  }
}
