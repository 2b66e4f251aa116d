import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  type Signal,
  computed,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type ActivatedRouteSnapshot, ActivationEnd, Router } from '@angular/router';
import { Tooltip } from 'primeng/tooltip';
import { BehaviorSubject, Subject, catchError, debounceTime, filter, firstValueFrom, map, merge, of, switchMap } from 'rxjs';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { AdminService } from '../../core/resources/administration/admin.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { SessionKeys } from '../../core/session/identity/session-keys';
import { EditorAccessService } from '../../core/session/rights/editor-access.service';
import { ShellPathPipe } from '../../core/platform/terminal/shell-path.pipe';
import { UserService } from '../../core/session/current-user/user.service';
import { Role } from '../../model/users/role';
import { SelectFavoriteDialogComponent } from '../favourites/select-favorite-dialog.component';
import { IconComponent } from '../icon/icon.component';
import { SideNavEntries } from './side-nav-entries';
import type { SideNavEntry, SideNavSituation } from './side-nav-entry';
import { VersionComponent } from './version.component';

/** The router tells of every route on the way to the new screen (milliseconds). */
const QUIET_TIME = 100;

/** Leads staff to the administration screens: a column of icons, and a drawer with their names. */
@Component({
  selector: 'frontend-side-nav',
  imports: [IconComponent, SelectFavoriteDialogComponent, ShellPathPipe, Tooltip, VersionComponent],
  templateUrl: './side-nav.component.html',
  styleUrl: './side-nav.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [SideNavEntries],
})
export class SideNavComponent {
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);
  private readonly adminService = inject(AdminService);
  private readonly editorAccessService = inject(EditorAccessService);

  private readonly drawer = viewChild.required<ElementRef<HTMLDialogElement>>('drawer');

  /** Opens and closes the favourites. */
  protected readonly favorites$ = new Subject<boolean>();
  /** Where they open: beside the column of icons, beside the drawer, or in the middle. */
  protected readonly isFavoritesSlim$ = new BehaviorSubject<boolean | undefined>(undefined);

  private readonly route = signal(this.activeRoute());
  private readonly navigationService = inject(NavigationService);
  /** Many staff screens have no board in their address: there it is the one from which they were opened. */
  private readonly gridId = () =>
    [this.route().params['gridId'], this.navigationService.currentBoard, sessionStorage.getItem(SessionKeys.GridId)]
      .map(Number)
      .find((id) => id > 0);
  private readonly situation: Signal<SideNavSituation | undefined> = toSignal(
    merge(this.router.events.pipe(filter((event) => event instanceof ActivationEnd)), toObservable(this.userService.person)).pipe(
      debounceTime(QUIET_TIME),
      map(() => this.route.set(this.activeRoute())),
      switchMap(() => this.readSituation()),
    ),
  );

  private readonly entries = inject(SideNavEntries).create(this.gridId, () => this.openFavorites());
  protected readonly visibleEntries = computed(() => {
    const situation = this.situation();
    if (!situation) return [];
    const answers = this.entries.map(({ isFor }) => (isFor ? isFor(situation) : true));
    // What stands below an entry that may still come waits for it: nothing moves away under a finger.
    const known = answers.includes(undefined) ? answers.indexOf(undefined) : answers.length;
    return this.entries.slice(0, known).filter((_, index) => answers[index]);
  });
  protected readonly currentEntry = computed(() => {
    const pattern = this.route().routeConfig?.path ?? '';
    return this.entries.find(({ highlightRoutes }) => highlightRoutes?.includes(pattern));
  });

  protected readonly isPortrait = inject(ScreenShape).isPortrait;
  protected readonly isDrawerOpen = signal(false);
  /** Open from the start: nobody looks for learning paths behind an arrow. */
  protected readonly closedSubmenu = signal<SideNavEntry | undefined>(undefined);
  /** Under a finger a tooltip would only cover what was touched. */
  protected readonly hasPointer = matchMedia('(hover: hover)').matches;
  protected readonly origin = location.origin;

  constructor() {
    effect(() => {
      if (this.isPortrait() && this.isDrawerOpen()) this.closeDrawer();
    });
  }

  protected openDrawer(): void {
    this.drawer().nativeElement.showModal();
    this.isDrawerOpen.set(true);
  }

  protected closeDrawer(): void {
    this.drawer().nativeElement.close();
  }

  protected choose(originalEvent: Event, index: number, item: SideNavEntry): void {
    if (item.disabled) return;
    item.command?.({ originalEvent, index, item });
    this.closeDrawer();
  }

  protected toggleSubmenu(entry: SideNavEntry): void {
    this.closedSubmenu.update((closed) => (closed === entry ? undefined : entry));
  }

  private openFavorites(): void {
    this.isFavoritesSlim$.next(false);
    this.favorites$.next(true);
  }

  private activeRoute(): ActivatedRouteSnapshot {
    let route = this.router.routerState.snapshot.root;
    while (route.firstChild) route = route.firstChild;
    return route;
  }

  /** What can't be found out is left out; the failures are logged with their requests. */
  private async *readSituation(): AsyncGenerator<SideNavSituation> {
    const gridId = this.gridId();
    const roles = await this.userService.getRoles();
    // Rights take several requests. On the next screens the entries stay until all is known.
    if (!this.situation()) yield { roles };
    const [canEditGrid, terminals] = await Promise.all([
      gridId ? this.editorAccessService.canAccessEditor(gridId).catch(() => false) : false,
      roles.includes(Role.Coordinator) ? firstValueFrom(this.adminService.getDeviceCount().pipe(catchError(() => of(0)))) : 0,
    ]);
    yield { roles, canEditGrid, hasTerminals: terminals > 0 };
  }
}
