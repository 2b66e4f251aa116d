/** What a model holds, without what it can do. */
export type Fields<Model> = {
  [Key in keyof Model as Model[Key] extends (...values: never[]) => unknown ? never : Key]: Model[Key];
};

/** A copy with some fields replaced: models are values. It keeps every field, also those that are added one day. */
export function copyWith<Model extends object>(model: Model, changes: Partial<Fields<Model>>): Model {
  return Object.assign(Object.create(Object.getPrototypeOf(model) as object) as Model, model, changes);
}
