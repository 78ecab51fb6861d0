import { defineConfig, mergeConfig } from 'vitest/config'
import viteConfig from '../vite.config.ts'
import { browser } from '../vitest.config.ts'

export default mergeConfig(
  viteConfig,
  defineConfig({ test: { include: ['bench/**/*.bench.ts'], testTimeout: 120_000, browser } }),
)
