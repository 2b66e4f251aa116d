/** Groups that change what the application offers to their members. */
export enum GroupKind {
  restrictedEditor = 0,
  student = 1,
}
