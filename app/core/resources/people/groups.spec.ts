import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ListGroup } from '../../../model/lists/list-group';
import { Group } from '../../../model/users/group';
import { UserDetails } from '../../../model/users/user-details';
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

  it('are sent with their parent, but without the people and groups in them', () => {
    const parent = new Group('1', 'Haus', '');
    const group = new Group('2', 'Küche', 'Kochen', 7, 3, [new UserDetails(true)], 'pic', 'blob:x', parent, [], false);
    parent.subGroups = [group];
    TestBed.inject(GroupService).update('2', group, UserKind.Student).subscribe();
    expect(sentTo('/core/admin/student-groups/2')).toEqual({
      id: '2',
      name: 'Küche',
      description: 'Kochen',
      rootGridId: 7,
      studentGridTemplateId: 3,
      picturePath: 'pic',
      jumpToActivePage: false,
      dynamicViewMode: null,
      parentGroupId: '1',
    });
  });

  it('of lists likewise; without a known parent they stay in their place', () => {
    const group = new ListGroup(1, 'Haus', '');
    group.addSubGroup(new ListGroup(2, 'Küche', ''));
    TestBed.inject(ListService).updateGroup(1, group).subscribe();
    expect(sentTo('/core/dadez-list/groups/1')).toEqual({ id: 1, name: 'Haus', description: '' });
  });
});
