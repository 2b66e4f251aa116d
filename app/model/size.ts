/** Of a picture, an area or a window. */
export interface Size {
  width: number;
  height: number;
}
