/* A worker prepares the browser's maps beside the program, and ships as a file of its own. */
import {cpSync} from 'node:fs'

cpSync('node_modules/maplibre-gl/dist/maplibre-gl-worker.mjs', 'public/map-worker.js', {
  preserveTimestamps: true,
})
