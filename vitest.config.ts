import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { chromiumPath } from './test/chromium.ts'
import viteConfig from './vite.config.ts'

export const browser = {
  enabled: true,
  headless: true,
  screenshotFailures: false,
  viewport: { width: 390, height: 844 },
  provider: playwright({ launchOptions: { executablePath: chromiumPath() } }),
  instances: [{ browser: 'chromium' as const }],
}

export default mergeConfig(
  viteConfig,
  defineConfig({
    // Several runs at a time each find their port.
    server: { strictPort: false },
    test: {
      // A busy machine is slow, not wrong.
      testTimeout: 90_000,
      hookTimeout: 90_000,
      expect: { poll: { timeout: 20_000 } },
      projects: [
        {
          extends: true,
          test: { name: 'unit', include: ['{src,demo-server,build}/**/*.test.ts'], exclude: ['**/*.browser.test.ts'] },
        },
        { extends: true, test: { name: 'browser', include: ['src/**/*.browser.test.ts'], browser } },
        {
          extends: true,
          test: {
            name: 'e2e',
            include: ['test/**/*.test.ts'],
            globalSetup: ['test/build.ts'],
            // Whole apps, each with its server and browser: after the others, and few at a time.
            sequence: { groupOrder: 1 },
            maxWorkers: 4,
          },
        },
      ],
    },
  }),
)
