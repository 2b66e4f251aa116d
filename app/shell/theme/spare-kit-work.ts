import { Base } from 'primeng/base';
import { BaseComponent } from 'primeng/basecomponent';

/** The control kit does much for each of its controls from which nothing follows here. A list with some hundred buttons took twice as long. */
export function spareKitWork(): void {
  // Each new control makes it forget which styles the page has, in case the look has changed, and prepare them anew.
  Base.clearLoadedStyleNames = () => undefined;
  // At each step in the life of a control it searches the settings for somebody to call. They name nobody.
  Object.assign(BaseComponent.prototype, { _hook: () => undefined });
}
