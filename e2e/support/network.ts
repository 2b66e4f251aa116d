import type { Page } from '@playwright/test';

/**
 * The connection breaks during the next such request. Requests go on being watched: when that ends, the browser sometimes
 * forgets one that is just being sent.
 */
export async function breakOnce(page: Page, address: string | RegExp, method?: 'POST'): Promise<void> {
  let isBroken = false;
  await page.route(address, (route) => {
    if (isBroken || (method && route.request().method() !== method)) return route.fallback();
    isBroken = true;
    return route.abort();
  });
}

/** The service does what the next such request asks for, but its answer gets lost on the way. */
export async function loseAnswerOnce(page: Page, address: string | RegExp, method: 'POST' | 'PUT' | 'DELETE'): Promise<void> {
  let isLost = false;
  await page.route(address, async (route) => {
    if (isLost || route.request().method() !== method) return route.fallback();
    isLost = true;
    await route.fetch();
    return route.abort();
  });
}
