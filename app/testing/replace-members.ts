/**
 * Like `vi.stubGlobal`, for members of a shared object such as `navigator`, `URL` or a prototype,
 * also for those that jsdom lacks. After the test everything is as before.
 */
export function replaceMembers<T extends object>(owner: T, members: Record<string, unknown> & Partial<Record<keyof T, unknown>>): void {
  for (const [name, value] of Object.entries(members)) {
    const former = Object.getOwnPropertyDescriptor(owner, name);
    Object.defineProperty(owner, name, { value, configurable: true, writable: true });
    onTestFinished(() => {
      if (former) Object.defineProperty(owner, name, former);
      else Reflect.deleteProperty(owner, name);
    });
  }
}
