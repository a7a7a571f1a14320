import {useEffect, useRef} from 'react'
import type {BrowserMap} from '#/platform/map/BrowserMap'
import type {VectorMapProps} from '#/platform/map/VectorMapProps'
import {useLatest} from '#/state/useLatest'

/** A map that the browser draws. Its library comes with the first one. */
export function VectorMap(props: VectorMapProps) {
  const {images, sources, layers} = props
  const frame = useRef<HTMLDivElement>(null)
  const map = useRef<BrowserMap>(undefined)
  const latest = useLatest(props)

  useEffect(() => {
    let isGone = false
    const draw = async () => {
      const {BrowserMap} = await import('#/platform/map/BrowserMap')
      // The page has stood still while the library was read: taps and answers have their turn first.
      await new Promise(resolve => setTimeout(resolve))
      if (isGone) return
      map.current = new BrowserMap(frame.current!, latest.current, () => latest.current)
      latest.current.onBegin()
    }
    draw().catch(() => isGone || latest.current.onFail())
    return () => {
      isGone = true
      map.current?.remove()
    }
  }, [])

  useEffect(() => {
    map.current?.show({images, sources, layers})
  }, [images, sources, layers])

  return (
    <>
      <style href="map" precedence="default">
        {looks}
      </style>
      <div ref={frame} style={{position: 'absolute', inset: 0}} />
    </>
  )
}

/** The few of the library's styles that a map needs; all of them are forty times as large. */
const looks = `
.maplibregl-map {overflow: hidden}
.maplibregl-canvas {position: absolute; top: 0; left: 0; touch-action: none}
.maplibregl-canvas:focus-visible {outline: 3px solid; outline-offset: -3px}
.maplibregl-interactive {cursor: grab; touch-action: none; user-select: none}
.maplibregl-interactive:active {cursor: grabbing}
.maplibregl-ctrl-bottom-right {position: absolute; bottom: 0; right: 0}
.maplibregl-ctrl-attrib {padding: 0 4px; background: #FFFFFFB3; font: 10px sans-serif}
.maplibregl-ctrl-attrib, .maplibregl-ctrl-attrib a {color: #333333}
.maplibregl-ctrl-attrib-button, .maplibregl-attrib-empty {display: none}
`
