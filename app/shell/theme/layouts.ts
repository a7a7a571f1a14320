import {StyleSheet} from 'react-native'
import {space} from '#/shell/theme/measures'

type Gap = keyof typeof space

const withGaps = <Style extends object>(style: Style) =>
  StyleSheet.create(
    Object.fromEntries(Object.entries(space).map(([name, gap]) => [name, {...style, gap}])) as Record<
      Gap,
      Style & {gap: number}
    >,
  )

/** Things beside each other, in the middle of their line. */
export const beside = withGaps({flexDirection: 'row', alignItems: 'center'} as const)

/** Things beside each other, each as high as the highest. */
export const columns = withGaps({flexDirection: 'row'} as const)

/** Things below each other. */
export const stacked = withGaps({})

/** Things beside each other, in the middle of their line, that go on in the next one. */
export const wrapped = withGaps({flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center'} as const)
