/** The colours of a tile at rest, under the pointer and while pressed; each "#" with 6 or 8 hex digits. */
export class PanelColor {
  constructor(
    public normal: string,
    public hover: string,
    public down: string,
  ) {}

  copy(): PanelColor {
    return new PanelColor(this.normal, this.hover, this.down);
  }
}
