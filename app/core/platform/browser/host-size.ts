import { DestroyRef, ElementRef, type Signal, inject, signal } from '@angular/core';
import type { Size } from '../../../model/size';

/** How large the component is, in pixels; 0 by 0 until it has been laid out. */
export function hostSize(): Signal<Size> {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const size = signal<Size>({ width: 0, height: 0 });
  const observer = new ResizeObserver(() => size.set({ width: host.clientWidth, height: host.clientHeight }));
  observer.observe(host);
  inject(DestroyRef).onDestroy(() => observer.disconnect());
  return size.asReadonly();
}
