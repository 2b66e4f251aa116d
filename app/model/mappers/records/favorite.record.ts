/**
 * Names a grid; the record adds an id to the request.
 */
export interface FavoriteRequest {
  gridId: number;
  name: string;
}

export interface FavoriteRecord extends FavoriteRequest {
  id: number;
}
