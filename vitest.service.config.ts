import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';
import { TEST_TIME_ZONE } from './tools/test-service.mjs';

process.env['TZ'] = TEST_TIME_ZONE;

export default defineConfig({
  resolve: { alias: { '@app': fileURLToPath(new URL('./src/app', import.meta.url)) } },
  test: {
    include: ['service/**/*.test.ts'],
    environment: 'node',
    globals: true,
    globalSetup: 'service/testing/prepare.ts',
    fsModuleCache: true,
    fsModuleCachePath: '.angular/vitest-service',
    // Generous, for a busy machine.
    testTimeout: 120_000,
    hookTimeout: 120_000,
  },
});
