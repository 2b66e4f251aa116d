/*
 * Checks what is really sent when a group is changed, for groups of people and for groups of
 * lists. Both send the whole record back, so a field that went missing on the way would be noticed
 * here.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { ListGroup } from '../../../model/lists/list-group';
import { provideHttp } from '../../../testing/provide-http';
import { ListService } from '../lists/list.service';
import { GroupService } from './group.service';
import { UserKind } from './user-kind';

describe('changed groups', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: provideHttp() }));

  function sentTo(url: string): object {
    const { body } = TestBed.inject(HttpTestingController).expectOne(url).request;
    // The round trip through JSON also drops fields that are undefined, as sending would.
    return JSON.parse(JSON.stringify(body)) as object; // fails where records hold each other
  }

  it('are sent with all that the service says of them', () => {
    // `addedOneDay` is not named anywhere in `GroupService`, yet it has to come back with the
    // rest.
    const kitchen = { id: '2', name: 'Küche', description: 'Kochen', rootGridId: 7, picturePath: 'pic', addedOneDay: true, subGroups: [] };
    const groups = TestBed.inject(GroupService);
    groups.getAll(UserKind.Student).subscribe(([house]) => {
      const [group] = house.subGroups;
      // Runs only once the tree is flushed below, so the PUT exists by the time `sentTo` looks for
      // it.
      groups.update(group.id, { ...group, name: 'Backstube' }, UserKind.Student).subscribe();
    });
    // The service may give null for no subgroups; an empty list is expected to be sent.
    const tree = [{ id: '1', name: 'Haus', description: '', subGroups: [{ ...kitchen, subGroups: null }] }];
    // Compares the address without its query, which a plain string would have to include.
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url === '/core/admin/student-groups')
      .flush(tree);
    expect(sentTo('/core/admin/student-groups/2')).toEqual({ ...kitchen, name: 'Backstube' });
  });

  it('of lists likewise; of the group above them goes only the id', () => {
    const group = { id: 1, name: 'Haus', description: '', subGroups: [{ id: 2, name: 'Küche', description: '', subGroups: [] }] };
    const inTree: ListGroup & { parentGroup?: object } = { ...group };
    // Makes a circle: the parent holds the group that holds the parent. Sent as it is, it could
    // not be written as JSON.
    inTree.parentGroup = { id: 7, subGroups: [inTree] };
    TestBed.inject(ListService).updateGroup(1, inTree).subscribe();
    expect(sentTo('/core/dadez-list/groups/1')).toEqual({ ...group, parentGroupId: 7 });
  });
});
