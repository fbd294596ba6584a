import { defineConfig } from 'vitest/config';

// Each file gets a new global object, document and modules, so no outcome hangs on the order,
// while the worker and the loaded jsdom are used again.
export default defineConfig({
  test: {
    pool: 'vmForks',
    vmMemoryLimit: '700MB',
    // Generous, for a busy machine.
    testTimeout: 30_000,
    hookTimeout: 30_000,
  },
});
