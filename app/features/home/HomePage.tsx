import type {ReactNode} from 'react'
import {View} from 'react-native'
import {pagePaddingWithBottomSpace, usePageInset, useScreenSize} from '#/components/screenSize'
import {widestHome} from '#/features/home/homeLayout'
import {LongList} from '#/platform/long-list'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface HomePageProps {
  children: ReactNode
  /** Pulling the page down loads it again. */
  onRefresh?: () => Promise<unknown>
}

/** What a tab of a home scrolls. */
export function HomePage({children, onRefresh}: HomePageProps) {
  const {t} = useTexts()
  const colors = useColors()
  const size = useScreenSize()
  const inset = usePageInset()
  return (
    <LongList
      items={[]}
      keyOf={String}
      row={() => null}
      gap={0}
      header={<View style={{gap: 12}}>{children}</View>}
      contentStyle={{
        ...pagePaddingWithBottomSpace(size),
        maxWidth: widestHome + 2 * inset,
        paddingBottom: 32,
      }}
      accent={colors.brand}
      waitText={t('Please Wait')}
      onRefresh={onRefresh}
    />
  )
}
