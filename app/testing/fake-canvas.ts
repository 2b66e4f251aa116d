/** jsdom has no canvas to draw on. With this, shapes can be made and placed; a letter is half as wide as it is high. */
export function fakeCanvas(): void {
  const context: Record<string, unknown> = {
    font: '10px any',
    measureText: (text: string) => ({ width: (text.length * parseFloat(/[\d.]+px/.exec(String(context['font']))![0])) / 2 }),
    getImageData: () => ({ data: [0, 0, 0, 0] }),
  };
  const drawing = new Proxy(context, { get: (known, name: string) => known[name] ?? (() => undefined) });
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(drawing as never);
}
