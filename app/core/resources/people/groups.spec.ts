import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideHttp } from '../../../testing/provide-http';
import { ListService } from '../lists/list.service';
import { GroupService } from './group.service';
import { UserKind } from './user-kind';

describe('changed groups', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: provideHttp() }));

  function sentTo(url: string): object {
    const { body } = TestBed.inject(HttpTestingController).expectOne(url).request;
    return JSON.parse(JSON.stringify(body)) as object; // fails where records hold each other
  }

  it('are sent with all that the service says of them, but without the groups in them', () => {
    const kitchen = { id: '2', name: 'Küche', description: 'Kochen', rootGridId: 7, picturePath: 'pic', addedOneDay: true, subGroups: [] };
    const groups = TestBed.inject(GroupService);
    groups.getAll(UserKind.Student).subscribe(([house]) => {
      const [group] = house.subGroups;
      groups.update(group.id, { ...group, name: 'Backstube' }, UserKind.Student).subscribe();
    });
    const tree = [{ id: '1', name: 'Haus', description: '', subGroups: [{ ...kitchen, subGroups: null }] }];
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url === '/core/admin/student-groups')
      .flush(tree);
    const { subGroups: _, ...fields } = kitchen;
    expect(sentTo('/core/admin/student-groups/2')).toEqual({ ...fields, name: 'Backstube' });
  });

  it('of lists likewise; without a known parent they stay in their place', () => {
    const group = { id: 1, name: 'Haus', description: '', subGroups: [{ id: 2, name: 'Küche', description: '', subGroups: [] }] };
    TestBed.inject(ListService).updateGroup(1, group).subscribe();
    expect(sentTo('/core/dadez-list/groups/1')).toEqual({ id: 1, name: 'Haus', description: '' });
  });
});
