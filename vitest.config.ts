import {fileURLToPath} from 'node:url'
import {defineConfig} from 'vitest/config'

export default defineConfig({
  resolve: {
    alias: {'#': fileURLToPath(new URL('app', import.meta.url)), 'react-native': 'react-native-web'},
    extensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.js', '.json'],
  },
  test: {
    include: ['{app,school-server,scripts}/**/*.test.ts'],
    // What the browser's platform files expect to find.
    setupFiles: ['app/platform/testBrowser.ts'],
    // Generous, for machines that have other things to do: a passing test does not wait for them.
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
})
