import { defineConfig, mergeConfig } from 'vitest/config'
import viteConfig from '../vite.config.ts'
import { browser } from '../vitest.config.ts'

const started = 'bench/start.bench.ts'

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      testTimeout: 300_000,
      // One at a time: they measure the machine, too.
      fileParallelism: false,
      projects: [
        {
          extends: true,
          resolve: { alias: { 'node:async_hooks': '/bench/async-hooks.ts' } },
          test: { name: 'page', include: ['bench/**/*.bench.ts'], exclude: [started], browser },
        },
        {
          extends: true,
          // After the others, which would slow it.
          test: { name: 'start', include: [started], globalSetup: ['test/build.ts'], sequence: { groupOrder: 1 } },
        },
      ],
    },
  }),
)
