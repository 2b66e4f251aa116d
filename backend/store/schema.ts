type JsonType = 'integer' | 'number' | 'string' | 'boolean' | 'object' | 'array';

/** The fields of a request by name; those with a question mark may be absent or null. An object is a schema of its own. */
export type FieldTypes = Record<string, JsonType | `${JsonType}?` | object>;

/** Requests are checked against these; numbers may come as text. Whatever doesn't fit is answered with 400. */
export function fields(types: FieldTypes) {
  const entries = Object.entries(types);
  const isOptional = (type: string | object): type is string => typeof type === 'string' && type.endsWith('?');
  const schemaOf = (type: string | object) =>
    typeof type === 'object' ? type : { type: isOptional(type) ? [type.slice(0, -1), 'null'] : type };
  const properties = entries.map(([name, type]) => [name, schemaOf(type)]);
  const required = entries.flatMap(([name, type]) => (isOptional(type) ? [] : name));
  return { type: 'object', required, properties: Object.fromEntries(properties) };
}

/** For addresses that end in a number: `/grids/:id`. */
export const numbered = { params: fields({ id: 'integer' }) };

export interface Numbered {
  Params: { id: number };
}
