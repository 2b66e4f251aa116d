import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { readEach } from '../../model/mappers/reading';
import type { UserRecord } from '../../model/mappers/records/user.record';
import { toUserUpdateRequest } from '../../model/mappers/user.mapper';
import type { Group } from '../../model/users/group';
import type { UserDetails } from '../../model/users/user-details';

/** Staff members, and the participants that can be entrusted to them. */
@Injectable({ providedIn: 'root' })
export class LearningUserService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly groupService = inject(GroupService);
  private readonly userManagementService = inject(UserManagementService);

  /** With their assignments. The records are kept as they came: they go back whole. */
  getAll(onlyEnabled = false): Observable<UserDetails[]> {
    const params = new HttpParams({
      fromObject: {
        IncludeRoles: true,
        IncludeRights: false,
        IncludeGroups: true,
        IncludeAssignments: true,
        OnlyEnabled: onlyEnabled,
        Brief: false,
      },
    });
    return this.coreHttpService.getAll<UserRecord[]>('admin/users', params).pipe(
      map((records) =>
        readEach(records, 'users', (record) => ({
          ...record,
          roles: record.roles ?? [],
          assignedGroupIds: record.assignedGroupIds ?? [],
          assignedStudentIds: record.assignedStudentIds ?? [],
        })),
      ),
    );
  }

  /** The groups of participants at the top, each with the tree below it. */
  getAllGroups(): Observable<Group[]> {
    return this.groupService.getAll(UserKind.Student);
  }

  getAllStudents(onlyEnabled = true): Observable<UserDetails[]> {
    return this.userManagementService.getAll(UserKind.Student, onlyEnabled);
  }

  update(id: string, user: UserDetails): Observable<void> {
    return this.coreHttpService.putData(`admin/users/${id}`, toUserUpdateRequest(user)).pipe(mapToVoid());
  }
}
