import { defineConfig } from 'vitest/config';

/** Tests of the programs that run in Node; the application's own run through `ng test`. */
export default defineConfig({
  test: {
    include: ['backend/**/*.spec.ts', 'shell/**/*.spec.ts', 'scripts/**/*.spec.ts'],
    testTimeout: 20_000,
    hookTimeout: 30_000, // they start whole back ends, also on a machine that has other work
    passWithNoTests: true,
    env: { TZ: 'UTC' }, // what goes by the clock on the wall has to hold on machines that have another one
    unstubGlobals: true,
    restoreMocks: true,
  },
});
