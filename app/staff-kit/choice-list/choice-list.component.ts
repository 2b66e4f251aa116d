import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, model, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Chip } from 'primeng/chip';
import { MultiSelect } from 'primeng/multiselect';

export interface Choice {
  readonly id: string | number;
  readonly name: string;
}

/** Has some of many chosen, of thousands as quickly as of ten: `<frontend-choice-list label="Teilnehmer" [choices]="people()" [(chosen)]="ids" />`. */
@Component({
  selector: 'frontend-choice-list',
  imports: [Chip, FormsModule, MultiSelect],
  template: `
    <!--
      The kit itself would compare each entry with each chosen one to find out whether all are. A list that is open
      while its entries arrive would stay empty.
    -->
    <p-multiselect
      #field
      [appendTo]="appendTo()"
      [display]="chips() ? 'chip' : 'comma'"
      [showClear]="chips()"
      optionLabel="name"
      optionValue="id"
      [ariaLabel]="label()"
      [placeholder]="placeholder()"
      [fluid]="true"
      [maxSelectedLabels]="0"
      [virtualScroll]="true"
      [virtualScrollItemSize]="48"
      [options]="$any(choices())"
      [disabled]="!choices().length"
      [selectAll]="isAllChosen()"
      [ngModel]="chosen()"
      (ngModelChange)="chosen.set($event ?? [])"
      (onSelectAllChange)="chooseAll(field.visibleOptions(), $event.checked)"
    >
      <ng-template #selecteditems>
        @if (chips()) {
          @for (id of chosen(); track id) {
            <p-chip [label]="namesById().get(id)" [removable]="true" (onRemove)="leaveOut(id, $event)" />
          }
        } @else {
          {{ names() }}
        }
      </ng-template>
    </p-multiselect>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(keydown.escape)': 'closeList($event)' },
})
export class ChoiceListComponent<Id extends Choice['id']> {
  /** For screen readers. */
  readonly label = input.required<string>();
  /** Stands there while nothing is chosen. */
  readonly placeholder = input('');
  readonly choices = input.required<readonly (Choice & { readonly id: Id })[]>();
  readonly chosen = model.required<readonly Id[]>();

  /** Each choice can be taken back in the field itself, and all at once. */
  readonly chips = input(false, { transform: booleanAttribute });

  /** "self" within a popover, which takes a click elsewhere for one beside it. */
  readonly appendTo = input<'body' | 'self'>('body');

  private readonly field = viewChild.required(MultiSelect);
  protected readonly namesById = computed(() => new Map(this.choices().map(({ id, name }) => [id, name])));
  protected readonly names = computed(() =>
    this.chosen()
      .map((id) => this.namesById().get(id))
      .join(', '),
  );
  protected readonly isAllChosen = computed(() => {
    const chosen = new Set(this.chosen());
    return this.choices().length > 0 && this.choices().every(({ id }) => chosen.has(id));
  });

  /** The kit hears the key only in its fields. Where an entry was touched, it would close the window around the list. */
  protected closeList(event: Event): void {
    const field = this.field();
    if (!field.overlayVisible) return;
    event.stopPropagation();
    field.hide(true);
  }

  /** The list doesn't open for it. */
  protected leaveOut(id: Id, event: Event): void {
    event.stopPropagation();
    this.chosen.set(this.chosen().filter((other) => other !== id));
  }

  /** While somebody searches, "all" are those found. */
  protected chooseAll(found: readonly (Choice & { readonly id: Id })[], isChosen: boolean): void {
    const ids = new Set(found.map(({ id }) => id));
    const others = this.chosen().filter((id) => !ids.has(id));
    this.chosen.set(isChosen ? [...others, ...ids] : others);
  }
}
