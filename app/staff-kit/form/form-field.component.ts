import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterEveryRender,
  booleanAttribute,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { type CheckedField, FormDirective } from './form.directive';

/** What takes the focus in the kit's controls and in the browser's own. */
const CONTROLS = 'input:not([type="hidden"]), textarea, select, [role="combobox"], [contenteditable="true"]';

let fields = 0;

/**
 * A control with its label, a hint and what is wrong, bound together for those who can't see:
 *
 *     <frontend-form-field label="Vorname" [error]="firstName() ? '' : 'Vorname ist erforderlich.'">
 *       <input pInputText [(ngModel)]="firstName" />
 *     </frontend-form-field>
 *
 * The error appears once somebody has tried to save (see `FormDirective`), with `live` at once.
 */
@Component({
  selector: 'frontend-form-field',
  template: `
    <label [id]="id" [attr.for]="controlId()">{{ label() }}</label>
    <ng-content />
    <div #notes class="notes" [id]="id + '-notes'">
      @if (hint()) {
        <p>{{ hint() }}</p>
      }
      @for (text of shownErrors(); track text) {
        <p class="error">{{ text }}</p>
      }
    </div>
  `,
  styles: `
    .notes:empty {
      display: none;
    }
    p {
      color: var(--text-muted);
    }
    .error {
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'form-field', '[attr.role]': 'group() ? "group" : null', '(click)': 'focusFromLabel($event)' },
})
export class FormFieldComponent implements CheckedField {
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly form = inject(FormDirective, { optional: true });

  readonly label = input.required<string>();
  readonly hint = input('');
  /** What is wrong with the value as it is; empty when nothing is. */
  readonly error = input<string | readonly string[]>('');
  /** Says what is wrong while people type. */
  readonly live = input(false, { transform: booleanAttribute });
  /** For several controls under one label, each with a name of its own. */
  readonly group = input(false, { transform: booleanAttribute });

  private readonly notes = viewChild.required<ElementRef<HTMLElement>>('notes');
  protected readonly id = `form-field-${++fields}`;
  private readonly errors = computed(() => [this.error()].flat().filter(Boolean));
  protected readonly shownErrors = computed(() => (this.live() || this.form?.isTried() ? this.errors() : []));

  protected readonly controlId = signal<string | null>(null);

  constructor() {
    const leave = this.form?.add(this);
    if (leave) inject(DestroyRef).onDestroy(leave);
    // The kit's controls draw themselves, some of them late, and take no description.
    afterEveryRender({ write: () => this.describeControl() });
  }

  isWrong(): boolean {
    return this.errors().length > 0;
  }

  focus(): void {
    this.control?.focus();
    // The control may be in sight while the message below it isn't.
    this.notes().nativeElement.scrollIntoView?.({ block: 'nearest' });
  }

  /** Browsers lead from a label to their own controls only, not to a list of the kit. */
  protected focusFromLabel({ target }: Event): void {
    if (!this.group() && target instanceof HTMLLabelElement && target.id === this.id) this.focus();
  }

  private get control(): HTMLElement | null {
    return this.element.querySelector<HTMLElement>(CONTROLS);
  }

  private describeControl(): void {
    const described = this.group() ? this.element : this.control;
    if (!described) return;
    const hasNotes = !!this.hint() || this.shownErrors().length > 0;
    setAttribute(described, 'aria-labelledby', this.id);
    setAttribute(described, 'aria-describedby', hasNotes ? `${this.id}-notes` : null);
    if (!this.group()) this.controlId.set((described.id ||= `${this.id}-control`));
    if (this.control) setAttribute(this.control, 'aria-invalid', this.shownErrors().length ? 'true' : null);
  }
}

function setAttribute(element: HTMLElement, name: string, value: string | null): void {
  if (element.getAttribute(name) === value) return;
  if (value === null) element.removeAttribute(name);
  else element.setAttribute(name, value);
}
