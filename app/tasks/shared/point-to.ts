/** Rings light up around the elements, twice: people who can't read see what is wanted of them. Nothing moves. */
export function pointTo(elements: Iterable<HTMLElement>): void {
  // High contrast leaves outlines only.
  const ring = (width: number) => `${width}px solid var(--dadez-orange)`;
  for (const element of elements) element.animate?.({ outline: [ring(0), ring(10), ring(0)] }, { duration: 500, iterations: 2 });
}
