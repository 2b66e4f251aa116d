/** What a person may be in the application, whatever the identity server calls it. */
export enum Role {
  Administrator = 0,
  Coordinator = 1,
  Editor = 2,
  Viewer = 3,
  Teacher = 4,
}
