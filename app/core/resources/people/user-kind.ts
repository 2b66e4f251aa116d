/** Users and participants have resources of their own that work alike. Also sent as `GroupType`. */
export enum UserKind {
  User = 0,
  Student = 1,
}
