/*
 * The browser's maps are prepared by a worker, which runs beside the program and so ships as the file that it is.
 */
import {cpSync} from 'node:fs'

cpSync('node_modules/maplibre-gl/dist/maplibre-gl-worker.mjs', 'public/map-worker.js', {
  preserveTimestamps: true,
})
