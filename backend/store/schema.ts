type JsonType = 'integer' | 'number' | 'string' | 'boolean' | 'object' | 'array';

/** Requests are checked against these; numbers may come as text. Whatever doesn't fit is answered with 400. */
export function fields(types: Record<string, JsonType>) {
  const properties = Object.fromEntries(Object.entries(types).map(([name, type]) => [name, { type }]));
  return { type: 'object', required: Object.keys(types), properties };
}

/** For addresses that end in a number: `/grids/:id`. */
export const numbered = { params: fields({ id: 'integer' }) };

export interface Numbered {
  Params: { id: number };
}
