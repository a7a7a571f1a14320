import {fileURLToPath} from 'node:url'
import {defineConfig} from 'vitest/config'

export default defineConfig({
  resolve: {
    alias: {'#': fileURLToPath(new URL('app', import.meta.url))},
    extensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.js', '.json'],
  },
  test: {include: ['{app,school-server,scripts}/**/*.test.ts'], testTimeout: 10_000},
})
