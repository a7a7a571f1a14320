import type {MapMarkerImage} from '#/platform/map/MapLayers'
import {markerShapes} from '#/platform/map/markerShapes'

/** The marker as the address of a PNG picture. */
export function renderIconMarkerPng(image: MapMarkerImage): string {
  const {width, middle, innerRadius, signStart, signScale} = markerShapes(image)
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = width
  const pen = canvas.getContext('2d')!
  const disc = (radius: number, color: string) => {
    pen.fillStyle = color
    pen.beginPath()
    pen.arc(middle, middle, radius, 0, 2 * Math.PI)
    pen.fill()
  }
  disc(middle, '#FFFFFF')
  disc(innerRadius, image.color)
  pen.translate(signStart, signStart)
  pen.scale(signScale, signScale)
  pen.fillStyle = '#FFFFFF'
  pen.fill(new Path2D(image.sign))
  return canvas.toDataURL('image/png')
}
