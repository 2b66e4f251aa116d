import type { UserDetails } from './user-details';

/** A group of users or of participants. */
export class Group {
  constructor(
    /** Empty for a group that isn't stored yet. */
    public id: string,
    public name: string,
    public description: string,
    /** The board that members start on. */
    public rootGridId?: number | null,
    public studentGridTemplateId: number | null = null,
    public members: UserDetails[] | null = null,
    /** File id of the group's picture. */
    public picturePath: string | null = null,
    /** Local address of the loaded picture. */
    public pictureObjectUrl: string | null = null,
    public parentGroup: Group | null = null,
    public subGroups: Group[] | null = null,
    /** Null: the system's setting applies. */
    public jumpToActivePage: boolean | null = null,
    /** Null: the system's setting applies. */
    public dynamicViewMode: boolean | null = null,
  ) {}
}
