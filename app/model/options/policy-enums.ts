/** Numbers that stand in the requests for policy rules. */
export enum Approval {
  Deny = 0,
  Allow = 1,
}

export enum Inheritance {
  Self = 0,
  SelfAndChildren = 1,
  ChildrenOnly = 2,
}

/** Not the numbers of the model's `TargetType`. */
export enum PolicyTargetType {
  Panel = 1,
  Calendar = 2,
  Survey = 3,
}

export enum SubjectType {
  User = 0,
  Group = 1,
}
