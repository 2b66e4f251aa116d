import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  untracked,
} from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { type MenuItem, PrimeTemplate, type TreeNode } from 'primeng/api';
import { Tree } from 'primeng/tree';
import { EMPTY, type Observable, catchError, filter, of, switchMap, tap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { GroupService } from '../../core/resources/people/group.service';
import type { UserKind } from '../../core/resources/people/user-kind';
import { NavigationMode } from '../../model/options/navigation-mode';
import type { Group, GroupDraft } from '../../model/users/group';
import { ContextMenus } from '../../shell/admin/context-menu/context-menus';
import { MenuRequestDirective } from '../../shell/admin/context-menu/menu-request.directive';
import { LoadedDirective } from '../../shell/admin/loading/loaded.directive';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import type { EditedGroup } from './edit-group-dialog.component';

const EVERYBODY = 'everybody';

/** The groups of users or of participants below one entry that stands for everybody. A menu changes them. */
@Component({
  selector: 'frontend-group-tree',
  imports: [LoadedDirective, MenuRequestDirective, PrimeTemplate, SecureSrcDirective, Tree],
  templateUrl: './group-tree.component.html',
  styleUrl: './group-tree.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupTreeComponent {
  private readonly groupService = inject(GroupService);
  private readonly dialogs = inject(Dialogs);
  private readonly toast = inject(ToastService);
  private readonly contextMenus = inject(ContextMenus);
  private readonly navigationService = inject(NavigationService);
  private readonly pictureUrl = inject(CoreHttpService).PictureUrl;
  private readonly dadezRootGrid = toSignal(inject(GridService).dadezRootGrid$.pipe(catchError(() => EMPTY)));

  readonly allMemberCaption = input.required<string>();
  readonly userType = input.required<UserKind>();
  /** None: everybody. */
  readonly selectedGroup = model<Group>();
  /** Without a menu. */
  readonly readonly = input(false, { transform: booleanAttribute });

  protected readonly groups = rxResource({ params: () => this.userType(), stream: ({ params }) => this.groupService.getAll(params) });

  protected readonly nodes = linkedSignal<{ groups: readonly Group[]; label: string }, TreeNode<Group>[]>({
    source: () => ({ groups: this.groups.hasValue() ? this.groups.value() : [], label: this.allMemberCaption() }),
    computation: ({ groups, label }, previous) => {
      // What was open stays open when the groups are loaded anew; the kit notes it in its entries.
      const open = new Set(flatten(previous?.value ?? []).flatMap(({ key, expanded }) => (expanded ? key : [])));
      const children = groups.map((group) => toNode(group, open)).sort((a, b) => a.label!.localeCompare(b.label!));
      return [{ key: EVERYBODY, label, expanded: true, children }];
    },
  });
  private readonly allNodes = computed(() => flatten(this.nodes()));
  protected readonly selectedNode = computed(() => {
    const id = this.selectedGroup()?.id;
    return this.allNodes().find(({ data }) => data?.id === id);
  });

  constructor() {
    let known = this.groupService.version();
    effect(() => {
      const version = this.groupService.version();
      if (version !== known) untracked(() => this.groups.reload());
      known = version;
    });
    // Whoever shows the group's members follows its changes, and learns when it has gone.
    effect(() => {
      const groups = this.allNodes();
      const selected = untracked(this.selectedGroup);
      if (!selected || !this.groups.hasValue()) return;
      const current = groups.find(({ data }) => data?.id === selected.id)?.data;
      if (JSON.stringify(current) !== JSON.stringify(selected)) this.selectedGroup.set(current);
    });
  }

  protected pictureOf(group: Group | undefined): string | undefined {
    return group?.picturePath ? `${this.pictureUrl}/${group.picturePath}` : undefined;
  }

  protected nodeSelect(node: TreeNode<Group> | null | undefined): void {
    // A second touch takes nothing back: some entry is always shown.
    if (node) this.selectedGroup.set(node.data);
  }

  protected openMenu(event: MouseEvent): void {
    const entry = event.target instanceof Element ? event.target.closest('.p-tree-node')?.querySelector('[data-group]') : undefined;
    const node = this.allNodes().find(({ key }) => key === entry?.getAttribute('data-group'));
    if (!node || this.readonly()) return;
    this.nodeSelect(node);
    this.contextMenus.open(event, this.entriesOf(node.data));
  }

  private entriesOf(group: Group | undefined): MenuItem[] {
    const entries: MenuItem[] = [
      { label: 'Neue Gruppe', icon: 'custom-icon-add', command: () => this.addGroup(group) },
      { label: 'Bearbeiten', icon: 'custom-icon-edit', disabled: !group, command: () => this.edit(group!) },
      { label: 'Löschen', icon: 'custom-icon-delete', disabled: !group, command: () => this.delete(group!) },
    ];
    const board = group?.rootGridId;
    if (board && board !== this.dadezRootGrid()) {
      const open = () => void this.navigationService.navigateToGrid(board, NavigationMode.NAVIGATION_CLEAR);
      entries.push({ label: 'Gruppenebene öffnen', icon: 'custom-icon-grid', command: open });
    }
    return entries;
  }

  private addGroup(parent: Group | undefined): void {
    const entry = this.selectedNode();
    if (entry) entry.expanded = true; // so that the new group is seen below it
    this.edit({ name: '', description: '', parentGroupId: parent?.id });
  }

  private edit(group: Group | GroupDraft): void {
    const load = () => import('./edit-group-dialog.component').then((m) => m.EditGroupDialogComponent);
    const data: EditedGroup = { group, userType: this.userType() };
    this.dialogs.open(load, { header: 'Gruppe verwalten', width: '450px', data }).subscribe({ complete: () => this.groups.reload() });
  }

  private delete({ id, name, subGroups }: Group): void {
    const question = this.confirm('Bestätigen', `Möchten Sie die Gruppe ${name} wirklich löschen?`);
    const withGroups = () => this.confirm('Bestätigung erforderlich', 'Diese Gruppe hat Untergruppen. Möchten Sie sie trotzdem löschen?');
    question
      .pipe(
        switchMap(() => (subGroups.length ? withGroups() : of(ConfirmDialogResult.ACCEPT))),
        switchMap(() => this.groupService.delete(id, this.userType())),
        tap(() => this.toast.success('Gruppe gelöscht', 'Gruppe wurde erfolgreich gelöscht', 2000)),
      )
      .subscribe({
        error: (error: unknown) => {
          const failure = { summary: 'Löschen fehlgeschlagen', detail: 'Die Gruppe konte nicht gelöscht werden' };
          showFailure(this.toast, failure, error, { 404: 'Es gibt sie nicht mehr.' });
          this.groups.reload();
        },
      });
  }

  private confirm(caption: string, description: string): Observable<ConfirmDialogResult> {
    return this.dialogs.ask({ caption, description }).pipe(filter((answer) => answer === ConfirmDialogResult.ACCEPT));
  }
}

function toNode(group: Group, open: ReadonlySet<string | undefined>): TreeNode<Group> {
  const key = String(group.id);
  return { key, label: group.name, data: group, expanded: open.has(key), children: group.subGroups.map((each) => toNode(each, open)) };
}

function flatten(nodes: readonly TreeNode<Group>[]): TreeNode<Group>[] {
  return nodes.flatMap((node) => [node, ...flatten(node.children ?? [])]);
}
