import {expect, test} from 'vitest'
import {themes} from '#/shell/theme/AppPalette'
import {blend, contrast, readableContrast} from '#/shell/theme/contrast'

const accents = [
  'brand',
  'success',
  'warning',
  'error',
  'amber',
  'indigo',
  'mutedText',
  'unselected',
] as const

test.each(Object.values(themes))('every text can be read in the $brightness theme', colors => {
  const grounds = [colors.page, colors.surface, colors.mutedSurface, colors.track, colors.topBar, colors.tint]
  for (const accent of accents) {
    const color = colors[accent]
    for (const ground of [...grounds, blend(colors.surface, color, 0.1)]) {
      expect(contrast(colors.asText(color), ground), `${accent} on ${ground}`).toBeGreaterThan(
        readableContrast,
      )
    }
    expect(contrast(colors.onFill, colors.asFill(color)), `white on ${accent}`).toBeGreaterThan(
      readableContrast,
    )
  }
  for (const ground of grounds) expect(contrast(colors.text, ground)).toBeGreaterThan(7)
})
