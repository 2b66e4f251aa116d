import { HttpParams } from '@angular/common/http';

type Value = string | number | boolean;

/** Query parameters without those that are absent or an empty text; a list repeats its key for each value. */
export function givenParams(values: object): HttpParams {
  const given = Object.entries(values).filter((entry): entry is [string, Value | Value[]] => entry[1] != null && entry[1] !== '');
  return new HttpParams({ fromObject: Object.fromEntries(given) });
}
