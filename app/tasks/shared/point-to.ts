/** Rings light up around the elements, twice: people who can't read see what is wanted of them. Nothing moves. */
export function pointTo(elements: Iterable<HTMLElement>): void {
  const ring = (width: number) => `0 0 0 ${width}px var(--dadez-orange)`;
  for (const element of elements) element.animate?.({ boxShadow: [ring(0), ring(10), ring(0)] }, { duration: 500, iterations: 2 });
}
