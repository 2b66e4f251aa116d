/*
 * Checks requests and error messages of `UserManagementService` against a simulated backend. The
 * tests cover that an update keeps what it does not change, that roles are removed by id, and that
 * failures become toasts fit for their status.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { UserDetails } from '../../../model/users/user-details';
import { provideHttp } from '../../../testing/provide-http';
import { type ToastMessage, ToastService } from '../../dialogs/toast/toast.service';
import { UserKind } from './user-kind';
import { UserManagementService } from './user-management.service';

describe('UserManagementService', () => {
  let http: HttpTestingController;
  let users: UserManagementService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: provideHttp() });
    http = TestBed.inject(HttpTestingController);
    users = TestBed.inject(UserManagementService);
  });

  it('changes a first name without losing anything else', () => {
    const record = {
      id: 'a',
      username: 'anna',
      firstName: 'Anna',
      assignedStudentIds: ['s'],
      assignedGroupIds: ['g'],
      jumpToActivePage: true,
    };
    let anna: UserDetails | undefined;
    // The answer arrives during `flush`, so `anna` is set before the update below uses it.
    users.getAll(UserKind.Student, true).subscribe(([first]) => (anna = first));
    const query = 'IncludeRoles=true&IncludeRights=false&IncludeGroups=true&OnlyEnabled=true&Brief=false';
    // A string is compared with the whole address, so the parameters must come in just this order.
    http.expectOne(`/core/admin/students?${query}`).flush([record]);

    users.update('a', { ...anna!, firstName: 'Anne' }, UserKind.Student).subscribe();
    const { body } = http.expectOne({ url: '/core/admin/students/a', method: 'PUT' }).request;
    // Further fields in the body are allowed; these are the ones that must not get lost.
    expect(body).toMatchObject({ firstName: 'Anne', assignedStudentIds: ['s'], assignedGroupIds: ['g'], jumpToActivePage: true });
  });

  it('takes roles away by their bare ids', () => {
    users.removeRoles('a', [{ id: '1' }, { id: '2' }], UserKind.User).subscribe();
    // The ids travel in the body of the DELETE request, as plain strings instead of role objects.
    expect(http.expectOne({ url: '/core/admin/users/a/roles', method: 'DELETE' }).request.body).toEqual(['1', '2']);
  });

  it('says that a user name is taken', () => {
    const toasts: (ToastMessage | undefined)[] = [];
    // Subscribed before the first failure, so that each toast is caught.
    TestBed.inject(ToastService).toast$.subscribe((toast) => toasts.push(toast));
    for (const status of [409, 401, 500]) {
      // Any failing request would do here; what counts is how `handleHttpError` treats the status.
      users.syncData().subscribe({ error: (error) => users.handleHttpError(error) });
      http.expectOne('/core/admin/sync').flush(null, { status, statusText: 'No' });
    }
    // Only the text up to the first full stop is compared. The order follows the statuses: 409,
    // 401, 500. Exactly three entries are expected, so a toast given on subscribing would break
    // this.
    expect(toasts.map((toast) => toast?.detail.split('.')[0])).toEqual([
      'Der Benutzername existiert bereits',
      'Ihre Sitzung ist abgelaufen',
      'Ein unerwarteter Fehler ist aufgetreten',
    ]);
  });
});
