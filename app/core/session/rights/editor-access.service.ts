import { Injectable, inject } from '@angular/core';
import { catchError, firstValueFrom, of } from 'rxjs';
import { Role } from '../../../model/users/role';
import { GridService } from '../../boards/grid.service';
import { UserService } from '../current-user/user.service';
import { PolicyHierarchyService } from './policy-hierarchy.service';
import { RightsService } from './rights.service';

/** Whether the current user may open the grid editor for a board. */
@Injectable({ providedIn: 'root' })
export class EditorAccessService {
  private readonly gridService = inject(GridService);
  private readonly userService = inject(UserService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly rightsService = inject(RightsService);

  /** The right to edit a board hangs on the panel that leads to it; a home board has none and goes by the role. */
  async canAccessEditor(gridId: number): Promise<boolean> {
    await this.loadPermissions(gridId);
    const parent = await firstValueFrom(this.gridService.getParentGrid(gridId).pipe(catchError(() => of(undefined))));
    if (!parent) return this.canEditHomeBoard(gridId);
    const leading = parent.panels.find(({ navigationGridId }) => navigationGridId === gridId);
    return !!leading && this.policyHierarchyService.may('UpdateGridSettings', { id: leading.id, parentGridId: gridId });
  }

  async loadPermissions(gridId: number): Promise<void> {
    await this.policyHierarchyService.refreshRules();
    await this.rightsService.checkInheritanceWithGivenRules(gridId, this.policyHierarchyService.rules);
  }

  private async canEditHomeBoard(gridId: number): Promise<boolean> {
    const roles = await this.userService.getRoles();
    if ([Role.Administrator, Role.Coordinator, Role.Teacher].some((role) => roles.includes(role))) return true;
    return roles.includes(Role.Editor) && gridId === (await firstValueFrom(this.gridService.getDummyGridId()));
  }
}
