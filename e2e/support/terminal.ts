import { test as base } from './test';

export { expect } from './test';

/** The pages as a terminal's window shows them: without a login, and beside the terminal's local proxy. */
export const test = base.extend({
  userAgent: 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/156.0.0.0 Dadez-Shell/1.0 Safari/537.36',
  page: async ({ page, backend }, use) => {
    const settings = { coreUrl: `${backend.address}/terminal/core/`, localProxyUrl: `${backend.address}/proxy/` };
    await page.route('**/assets/appsettings.json', (route) => route.fulfill({ json: settings }));
    await use(page);
  },
});
