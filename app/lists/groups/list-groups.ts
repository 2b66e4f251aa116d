import { Injectable, computed, inject } from '@angular/core';
import { changingResource } from '../../core/platform/changing-resource';
import { allGroups } from '../../core/platform/http/group-fields';
import { ListService } from '../../core/resources/lists/list.service';

/** The groups of lists, loaded once for all that a screen or dialog shows of them. List it in the `providers` of that. */
@Injectable()
export class ListGroups {
  private readonly listService = inject(ListService);

  readonly groups = changingResource({ stream: () => this.listService.getAllGroups() });
  /** Those at the top, as far as they have come. */
  readonly topGroups = computed(() => (this.groups.hasValue() ? this.groups.value() : []));
  private readonly all = computed(() => allGroups(this.topGroups()));
  private readonly names = computed(() => new Map(this.all().map(({ id, name }) => [id, name || '(Unbenannt)'])));

  /** Of groups that don't exist any more there is an empty one. */
  namesOf(groupIds: readonly number[]): string {
    return groupIds.map((id) => this.names().get(id) ?? '').join(', ');
  }
}
