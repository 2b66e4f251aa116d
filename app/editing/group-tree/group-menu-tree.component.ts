import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  type ResourceRef,
  type TemplateRef,
  booleanAttribute,
  computed,
  contentChild,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  untracked,
} from '@angular/core';
import { type MenuItem, PrimeTemplate, type TreeNode } from 'primeng/api';
import { Tree } from 'primeng/tree';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { MenuButtonComponent } from '../../staff-kit/context-menu/menu-button.component';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { compareNames } from '../../model/texts/comparing';
import { TreeSearchDirective } from '../../staff-kit/tree-picker/tree-search.directive';

/** A group of people, of lists or of anything else, with the groups in it. */
export interface TreeGroup {
  readonly id: string | number;
  readonly name: string;
  readonly description?: string;
  /** File id. */
  readonly picturePath?: string | null;
  readonly subGroups: readonly TreeGroup[];
}

const EVERYTHING = 'everything';

/** Groups below one entry that stands for everything. One is always picked, and each can have a menu. */
@Component({
  selector: 'frontend-group-menu-tree',
  imports: [
    LoadedDirective,
    MenuButtonComponent,
    NgTemplateOutlet,
    MenuRequestDirective,
    PrimeTemplate,
    SecureSrcDirective,
    Tree,
    TreeSearchDirective,
  ],
  template: `
    <div class="tree" *frontendLoaded="groups(); failure: failure()" (menuRequest)="openMenu($event)">
      <p-tree
        [ariaLabel]="label()"
        filterPlaceholder="Suche"
        scrollHeight="flex"
        selectionMode="single"
        [filter]="filter()"
        [value]="$any(nodes())"
        [selection]="$any(selectedNode())"
        (selectionChange)="nodeSelect($any($event))"
      >
        <ng-template pTemplate="default" let-node>
          <span class="entry" [attr.data-group]="node.key" [title]="node.data?.description ?? ''">
            @if (pictureOf(node.data); as picture) {
              <img alt="" [secureSrc]="picture" />
            } @else {
              <img alt="" class="outline" src="/assets/icons/groups.svg" />
            }
            <span class="name">{{ node.label }}</span>
            <ng-container [ngTemplateOutlet]="mark() ?? null" [ngTemplateOutletContext]="{ $implicit: node.data }" />
            @if (menu() && node.key === selectedNode()?.key) {
              <frontend-menu-button />
            }
          </span>
        </ng-template>
      </p-tree>
    </div>
  `,
  styles: `
    :host,
    .tree {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
    p-tree {
      flex: 1;
      min-height: 0;
    }
    p-tree ::ng-deep .p-tree-node-label {
      flex: 1;
    }
    .entry {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
    .name {
      flex: 1;
      min-width: 0;
      hyphens: auto;
      overflow-wrap: anywhere;
    }
    img {
      flex: none;
      width: 2.5rem;
      height: 2.5rem;
      border-radius: var(--radius-round);
      background: var(--dadez-blue-tint);
      object-fit: cover;
    }
    .outline {
      padding: var(--space-half);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupMenuTreeComponent<Group extends TreeGroup> {
  private readonly contextMenus = inject(ContextMenus);
  private readonly pictureUrl = inject(CoreHttpService).PictureUrl;

  /** For screen readers. */
  readonly label = input('Gruppen');
  readonly failure = input('Die Gruppen konnten nicht geladen werden.');
  readonly allMemberCaption = input.required<string>();
  readonly groups = input.required<ResourceRef<readonly Group[] | undefined>>();
  /** None: everything. */
  readonly selectedGroup = model<Group>();
  /** The entries of a group's menu, or of that for everything. Absent: there is none. */
  readonly menu = input<(group: Group | undefined) => readonly MenuItem[]>();

  /** For many groups: they can be searched, and those within others are shown on demand. */
  readonly filter = input(false, { transform: booleanAttribute });

  /** Stands behind each entry: `<ng-template #mark let-group>`; without a group it is the one for everything. */
  protected readonly mark = contentChild<TemplateRef<{ $implicit: Group | undefined }>>('mark');

  protected readonly nodes = linkedSignal<{ groups: readonly Group[]; label: string }, TreeNode<Group>[]>({
    source: () => ({ groups: this.known() ?? [], label: this.allMemberCaption() }),
    computation: ({ groups, label }, previous) => {
      // What was open stays open when the groups are loaded anew (the kit notes it in its entries), and new groups are seen.
      const known = new Map(flatten(previous?.value ?? []).map((node) => [node.key, node]));
      const selected = untracked(this.selectedGroup);
      const isOpen = (group: TreeGroup) => {
        const former = known.get(String(group.id));
        if (!former) return !this.filter() || holds(group, selected);
        return !!former.expanded || group.subGroups.length > (former.children?.length ?? 0);
      };
      const children = groups.map((group) => toNode(group, isOpen)).sort((a, b) => compareNames(a.label!, b.label!));
      return [{ key: EVERYTHING, label, expanded: true, children }];
    },
  });
  private readonly allNodes = computed(() => flatten(this.nodes()));
  protected readonly selectedNode = computed(() => {
    const id = this.selectedGroup()?.id;
    return this.allNodes().find(({ data }) => data?.id === id);
  });

  constructor() {
    // Whoever shows what belongs to the group follows its changes, and learns when it has gone.
    effect(() => {
      if (!this.known()) return;
      const nodes = this.allNodes();
      const selected = untracked(this.selectedGroup);
      if (!selected) return;
      const current = nodes.find(({ data }) => data?.id === selected.id)?.data;
      // Loaded anew, but the same: nobody's table need turn back to its first page.
      if (JSON.stringify(current) !== JSON.stringify(selected)) this.selectedGroup.set(current);
    });
  }

  protected pictureOf(group: Group | undefined): string | undefined {
    return group?.picturePath ? `${this.pictureUrl}/${group.picturePath}` : undefined;
  }

  protected nodeSelect(node: TreeNode<Group> | null | undefined): void {
    if (!node) return; // A second touch takes nothing back: some entry is always shown.
    // Found by searching, it stays in sight when that ends.
    for (const each of this.allNodes()) {
      if (each.data && holds(each.data, node.data)) each.expanded = true;
    }
    this.selectedGroup.set(node.data);
  }

  protected openMenu(event: MouseEvent): void {
    const menu = this.menu();
    const entry = event.target instanceof Element ? event.target.closest('.p-tree-node')?.querySelector('[data-group]') : undefined;
    const node = this.allNodes().find(({ key }) => key === entry?.getAttribute('data-group'));
    if (!node || !menu) return;
    this.nodeSelect(node);
    this.contextMenus.open(event, menu(node.data));
  }

  private known(): readonly Group[] | undefined {
    const groups = this.groups();
    return groups.hasValue() ? groups.value() : undefined;
  }
}

function toNode<Group extends TreeGroup>(group: Group, isOpen: (group: TreeGroup) => boolean): TreeNode<Group> {
  const children = group.subGroups.map((each) => toNode(each as Group, isOpen));
  return { key: String(group.id), label: group.name || '(Unbenannt)', data: group, expanded: isOpen(group), children };
}

/** Whether a group lies in another one, at any depth. */
function holds({ subGroups }: TreeGroup, group: TreeGroup | undefined): boolean {
  return subGroups.some((each) => each.id === group?.id || holds(each, group));
}

function flatten<Group>(nodes: readonly TreeNode<Group>[]): TreeNode<Group>[] {
  return nodes.flatMap((node) => [node, ...flatten(node.children ?? [])]);
}
