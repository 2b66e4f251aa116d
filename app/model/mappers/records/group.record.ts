/** A group of users or participants; the list of groups holds those at the top, each with the tree below it. */
export interface GroupRecord {
  id: string;
  name: string;
  description: string;
  rootGridId?: number | null;
  studentGridTemplateId?: number | null;
  /** File id. */
  picturePath?: string | null;
  jumpToActivePage?: boolean | null;
  dynamicViewMode?: boolean | null;
  subGroups: GroupRecord[];
}

export interface GroupRequest {
  name: string;
  description: string;
  /** Absent: at the top. */
  parentGroupId?: string;
  picturePath?: string | null;
  rootGridId?: number | null;
  studentGridTemplateId?: number | null;
  jumpToActivePage?: boolean | null;
  dynamicViewMode?: boolean | null;
}
