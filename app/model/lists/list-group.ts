/** A group of sign-in lists. Groups of people are something else. */
export class ListGroup {
  constructor(
    public id: number,
    public name: string,
    public description: string,
    public members: unknown[] = [],
    public parentGroup: ListGroup | null = null,
    public subGroups: ListGroup[] = [],
  ) {}

  addMember(member: unknown): void {
    this.members.push(member);
  }

  addSubGroup(group: ListGroup): void {
    group.parentGroup = this;
    this.subGroups.push(group);
  }

  findSubGroupByName(name: string): ListGroup | undefined {
    return this.subGroups.find((group) => group.name === name);
  }
}
