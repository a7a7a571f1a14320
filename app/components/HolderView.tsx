import type {ReactNode} from 'react'
import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {ErrorView} from '#/components/ErrorView'
import {useToldInPlace} from '#/components/floating/useToldInPlace'
import {SkeletonList} from '#/components/SkeletonList'
import {usePagePadding} from '#/components/screenSize'
import {useIsReadyToDraw} from '#/components/useIsReadyToDraw'
import {useNextDay} from '#/components/useNextDay'
import {LongList} from '#/platform/long-list'
import {useLoadsOfYear} from '#/session/useLoadsOfYear'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import type {LoadingHolder} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface HolderViewProps<Data extends object> {
  holder: LoadingHolder<Data>
  /** The parts of the state without which nothing can be shown. */
  parts: readonly (keyof Data & string)[]
  /** Parts that the rest can do without, and that have views of their own for failures. */
  extras?: readonly (keyof Data & string)[]
  /** For tables, which may be wider than rows and fields. */
  maxWidth?: number | undefined
  /** About how high each piece of the content is, for the grey boxes that stand there first. */
  rowHeight?: number
  children: () => ReactNode
}

/**
 * A holder's content that is no list, with all that belongs to it: the wait, failures, pulling down to load it again,
 * and loading it again when somebody comes back from another page or the next day begins.
 */
export function HolderView<Data extends object>({
  holder,
  parts,
  extras = [],
  maxWidth,
  rowHeight = 88,
  children,
}: HolderViewProps<Data>) {
  const {t} = useTexts()
  const colors = useColors()
  const padding = usePagePadding()
  const {status, error, reload} = useLoadsOfYear(holder, ...parts)
  const ofExtras = useLoads(holder, ...extras)
  const reloadAll = () => Promise.all([reload(), ofExtras.reload()])
  useReturn(() => void reloadAll())
  useNextDay(() => void reloadAll())
  const isReady = useIsReadyToDraw(useHolderState(holder, () => parts.every(part => holder.has(part))))
  useToldInPlace(holder, status === 'failure' && !isReady ? error : undefined)
  const content = () => {
    if (isReady) {
      return (
        <View style={stacked.medium}>
          {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
          {children()}
        </View>
      )
    }
    if (status === 'failure') return <ErrorView error={error} onRetry={reload} />
    return <SkeletonList count={5} itemHeight={rowHeight} />
  }
  return (
    <LongList
      items={[]}
      keyOf={String}
      row={() => null}
      gap={0}
      header={content()}
      contentStyle={maxWidth ? {...padding, maxWidth} : padding}
      accent={colors.brand}
      waitText={t('Please Wait')}
      onRefresh={reloadAll}
    />
  )
}
