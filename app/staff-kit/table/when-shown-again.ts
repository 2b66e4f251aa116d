import { DestroyRef, ElementRef, afterNextRender, inject } from '@angular/core';

/** For components on tabs: calls when people come back to the tab. Meanwhile others may have changed what it shows. */
export function whenShownAgain(comeBack: () => void): void {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const destroyRef = inject(DestroyRef);
  afterNextRender(() => {
    let isShown = true;
    const observer = new ResizeObserver(([{ contentRect }]) => {
      const wasShown = isShown;
      isShown = contentRect.width > 0;
      if (isShown && !wasShown) comeBack();
    });
    observer.observe(element);
    destroyRef.onDestroy(() => observer.disconnect());
  });
}
