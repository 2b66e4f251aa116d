import { ApplicationRef, type ComponentRef, DOCUMENT, EnvironmentInjector, type Injector, type Type, createComponent } from '@angular/core';

/** Puts a component on the page that stands in nobody's template, such as a dialog that few people ever open. The caller destroys it. */
export function attachComponent<T>(component: Type<T>, injector: Injector): ComponentRef<T> {
  const attached = createComponent(component, { environmentInjector: injector.get(EnvironmentInjector) });
  injector.get(DOCUMENT).body.append(attached.location.nativeElement);
  injector.get(ApplicationRef).attachView(attached.hostView);
  return attached;
}
