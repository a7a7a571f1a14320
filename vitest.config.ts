import path from 'node:path'
import {defineConfig} from 'vitest/config'

export default defineConfig({
  resolve: {
    alias: {'#': path.join(__dirname, 'app'), 'react-native': 'react-native-web'},
    extensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.js', '.json'],
  },
  test: {
    include: ['{app,school-server,scripts}/**/*.test.ts'],
    setupFiles: ['app/platform/testBrowser.ts'],
    testTimeout: 10_000,
  },
})
