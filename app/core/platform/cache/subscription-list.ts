import type { Subscription } from 'rxjs';

/** A list in which a component collects its subscriptions, to end them together. */
export function createSubscriptionList(): Subscription[] {
  return [];
}

export function unsubscribeAll(subscriptions: readonly Subscription[]): void {
  for (const subscription of subscriptions) subscription.unsubscribe();
}
