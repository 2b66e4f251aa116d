import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { Group } from '../../model/users/group';
import type { UserDetails } from '../../model/users/user-details';

/** Staff members, and the participants that can be entrusted to them. */
@Injectable({ providedIn: 'root' })
export class LearningUserService {
  private readonly groupService = inject(GroupService);
  private readonly userManagementService = inject(UserManagementService);

  /** With their assignments. */
  getAll(onlyEnabled = false): Observable<UserDetails[]> {
    return this.userManagementService.getAll(UserKind.User, onlyEnabled, true);
  }

  /** As he is stored now. */
  getById(id: string): Observable<UserDetails> {
    return this.userManagementService.getById(id, UserKind.User);
  }

  /** The groups of participants at the top, each with the tree below it. */
  getAllGroups(): Observable<Group[]> {
    return this.groupService.getAll(UserKind.Student);
  }

  getAllStudents(onlyEnabled = true): Observable<UserDetails[]> {
    return this.userManagementService.getAll(UserKind.Student, onlyEnabled);
  }

  update(id: string, user: UserDetails): Observable<void> {
    return this.userManagementService.update(id, user, UserKind.User);
  }
}
