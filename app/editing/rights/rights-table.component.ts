/*
 * Shows the rights as a table and reports what is asked for, without changing a rule itself. Rows
 * and marks come in as inputs; tableContent narrows the rows by mode, ticked roles and search text
 * and unfolds opened groups, then drawn cuts out the slice around the scroll position. Wishes
 * leave through the outputs, and their effect is seen once the owner hands in new content. Marks
 * are looked up by subject id and action, so they have to fit the rows that are given with them.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { InputText } from 'primeng/inputtext';
import { Popover } from 'primeng/popover';
import { SelectButton } from 'primeng/selectbutton';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { PolicyRequestService } from '../../core/session/rights/policy-request.service';
import type { PolicyTableNode, RightsMarks, SubjectRow } from '../../core/session/rights/rights-table-row';
import type { Inheritance } from '../../model/options/policy-enums';
import { TargetType } from '../../model/users/policy-rule';
import type { PolicyActionValue } from '../../model/users/policy-tables';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { AvatarComponent } from '../../shell/avatar-menu/avatar.component';
import { type PolicyColumn, columnGroupsOf } from './policy-columns';
import { PolicyInheritanceButtonComponent } from './policy-inheritance-button.component';
import { PolicyRuleStateButtonComponent } from './policy-rule-state-button.component';
import { PolicyTableService, listedRoles } from './policy-table.service';
import { getColorForUser, roleColors } from './role-colors';

/** Pixels; the style sheet has the same. */
const ROW_HEIGHT = 64;
/** Drawn above what can be seen, so that the keyboard finds the way there. */
const ROWS_AHEAD = 4;

/**
 * Keyed by the icon classes that TargetRights gives out when it marks a right, so both have to
 * change together. An icon without an entry leaves the origin out of the hint.
 */
const origins: Record<string, string> = {
  'custom-icon-check': 'durch eine eigene Regel',
  'custom-icon-cancel': 'durch eine eigene Regel',
  'custom-icon-groups': 'durch eine Gruppe',
  'custom-icon-favorite-marked': 'durch die Rolle',
  'custom-icon-inherited-rule': 'durch eine Taste darüber',
  'custom-icon-inherited-group': 'durch eine Taste darüber, über eine Gruppe',
};

/** A row as it stands in the table; groups can be opened. */
interface ShownRow {
  node: PolicyTableNode;
  /**
   * 0 for a top row, one more for each group around it.
   */
  level: number;
}

export interface RuleChange {
  row: SubjectRow;
  action: PolicyActionValue;
  isAllowed: boolean;
}

/**
 * Who may do what: a row for each person or group, a button for each right. Written by hand, since a large house has 150
 * people with twelve buttons each: only the rows in sight are drawn, names and headers stay while everything else scrolls.
 */
@Component({
  selector: 'frontend-rights-table',
  imports: [
    AvatarComponent,
    Button,
    Checkbox,
    FormsModule,
    InputText,
    MenuRequestDirective,
    PolicyInheritanceButtonComponent,
    PolicyRuleStateButtonComponent,
    Popover,
    SelectButton,
  ],
  templateUrl: './rights-table.component.html',
  styleUrl: './rights-table.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RightsTableComponent {
  private readonly policyTableService = inject(PolicyTableService);
  private readonly policyRequestService = inject(PolicyRequestService);
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly pictureUrl = inject(CoreHttpService).PictureUrl;

  readonly targetType = input.required<TargetType>();
  readonly userContent = input.required<PolicyTableNode[]>();
  readonly groupContent = input.required<PolicyTableNode[]>();
  /**
   * Needs an entry for each subject shown: hintOf and hasOwnRule look into it by id and would
   * throw without one.
   */
  readonly icons = input.required<RightsMarks>();
  readonly colors = input.required<RightsMarks>();
  readonly ruleChange = output<RuleChange>();
  readonly inheritanceChange = output<{ row: SubjectRow; inheritance: Inheritance }>();
  /** With the column when it was asked for on one of its buttons. */
  readonly menuRequest = output<{ event: MouseEvent; row: SubjectRow; column?: PolicyColumn }>();

  protected readonly views = [
    { label: 'Benutzer', isUserMode: true },
    { label: 'Gruppen', isUserMode: false },
  ];
  protected readonly roleColors = roleColors;
  protected readonly userMode = signal(true);
  protected readonly searchText = signal('');
  /** In the order of ticking. */
  protected readonly appliedUserRoleFilters = signal<string[]>([]);
  protected readonly selectedSubject = signal<string | undefined>(undefined);
  /**
   * Holds ids instead of rows, since rows are made anew after a change and an opened group should
   * stay open.
   */
  private readonly openGroups = signal<ReadonlySet<string>>(new Set());

  protected readonly isPanel = computed(() => this.targetType() === TargetType.Panel);
  protected readonly columnGroups = computed(() => columnGroupsOf(this.targetType()));
  protected readonly columns = computed(() => this.columnGroups().flatMap(({ columns }) => columns));
  protected readonly roles = computed(() => listedRoles(this.targetType()));

  protected readonly tableContent = computed((): ShownRow[] => {
    // The search looks at top rows only. A matching subgroup does not bring up its parent, while
    // the children of a found, opened group are shown whatever their names are.
    const found = this.policyTableService.filterBySearch(this.userMode() ? this.filteredUsers() : this.groupContent(), this.searchText());
    return found.flatMap((node) => this.withOpened(node, 0));
  });

  /**
   * The top level is enough, as deeper groups can only hang below a group there.
   */
  protected readonly hasSubGroups = computed(() => this.groupContent().some(({ children }) => children?.length));

  /**
   * Whole rows that have gone past the top. While the number stays the same the signal tells
   * nobody, so drawn is not worked out again for each pixel.
   */
  private readonly scrolledRows = signal(0);
  protected readonly drawn = computed(() => {
    const rows = this.tableContent();
    // In a window 900 pixels high, 15 rows fill the height; with 4 more for each side that makes
    // 23.
    const count = Math.ceil(this.window.innerHeight / ROW_HEIGHT) + 2 * ROWS_AHEAD;
    // Kept within the list at both ends. Scrolled to row 50 of 150, it is the smaller of 46 and
    // 127, so 46. If a search leaves 10 rows, 10 - 23 is negative and the slice begins at 0, even
    // when the old scroll position still stands.
    const first = Math.max(0, Math.min(this.scrolledRows() - ROWS_AHEAD, rows.length - count));
    const shown = rows.slice(first, first + count);
    // The heights of what is not drawn keep the total the same: 46 rows above are 2944 pixels, 23
    // drawn ones 1472, 81 below 5184, together the 9600 of all 150 rows.
    return { first, rows: shown, above: first * ROW_HEIGHT, below: (rows.length - first - shown.length) * ROW_HEIGHT };
  });

  protected onScroll(event: Event): void {
    this.scrolledRows.set(Math.floor((event.target as Element).scrollTop / ROW_HEIGHT));
  }

  protected toggleGroup(id: string): void {
    // Makes a new Set each time, since a signal whose value stays the same object tells nobody of
    // a change.
    this.openGroups.update((open) => new Set(open.has(id) ? [...open].filter((other) => other !== id) : [...open, id]));
  }

  protected isOpen({ data }: PolicyTableNode): boolean {
    return this.openGroups().has(data.id);
  }

  protected isViewer(row: SubjectRow): boolean {
    return this.policyRequestService.isViewer(row);
  }

  protected getColorForUser(row: SubjectRow): string | undefined {
    return getColorForUser(row);
  }

  protected pictureOf({ picturePath }: SubjectRow): string | undefined {
    return picturePath ? `${this.pictureUrl}/${picturePath}` : undefined;
  }

  protected hintOf({ id, ruleStatus }: SubjectRow, { action, flag }: PolicyColumn): string {
    // An allowed right with the mark "custom-icon-groups" reads "Erlaubt durch eine Gruppe".
    return `${ruleStatus[flag] ? 'Erlaubt' : 'Verboten'} ${origins[this.icons()[id][action]] ?? ''}`;
  }

  protected hasOwnRule({ id }: SubjectRow): boolean {
    // Only these two marks stand for a rule about the subject itself, be it saved or just chosen.
    return Object.values(this.icons()[id]).some((icon) => icon === 'custom-icon-check' || icon === 'custom-icon-cancel');
  }

  protected onRightClick(event: MouseEvent, row: SubjectRow): void {
    this.selectedSubject.set(row.id);
    // The click may hit the icon within a button, so the search goes upwards. Elsewhere in the row
    // action stays undefined, no column matches, and the request is about the whole row.
    const action = (event.target as Element).closest<HTMLElement>('[data-action]')?.dataset['action'];
    this.menuRequest.emit({ event, row, column: this.columns().find((column) => column.action === action) });
  }

  private filteredUsers(): PolicyTableNode[] {
    const ticked = this.appliedUserRoleFilters();
    if (!ticked.length) return this.userContent();
    // The order of ticking is the order of the rows. Who has two of the ticked roles appears once,
    // at the first of them.
    return [...new Set(ticked.flatMap((role) => this.policyTableService.pushRole(role, this.userContent())))];
  }

  private withOpened(node: PolicyTableNode, level: number): ShownRow[] {
    const below = this.isOpen(node) ? (node.children ?? []) : [];
    // Children come right below their group and before its next sibling, each one level deeper.
    return [{ node, level }, ...below.flatMap((child) => this.withOpened(child, level + 1))];
  }
}
