import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {usePageInset, usePagePadding} from '#/components/screenSize'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {HomeWidth, useExpectedHomeWidth, widestHome} from '#/features/home/homeLayout'
import {LongList} from '#/platform/long-list'
import {SessionBloc} from '#/session/SessionBloc'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface HomePageProps {
  children: ReactNode
  /** Called when the page is pulled down. */
  onRefresh?: () => Promise<unknown>
}

/** The scrolling content of a home's tab. */
export function HomePage({children, onRefresh}: HomePageProps) {
  const {t} = useTexts()
  const colors = useColors()
  const padding = usePagePadding()
  const inset = usePageInset()
  const expected = useExpectedHomeWidth()
  const [width, setWidth] = useState<number>()
  // Some people never leave the program, and the school goes into its next term or year all the same.
  useRefreshWhenShownAgain(() => void service(SessionBloc).renewScope(), 300)
  return (
    <LongList
      items={[]}
      keyOf={String}
      row={() => null}
      gap={0}
      header={
        <View style={stacked.medium} onLayout={({nativeEvent}) => setWidth(nativeEvent.layout.width)}>
          <HomeWidth value={width ?? expected}>{children}</HomeWidth>
        </View>
      }
      contentStyle={{
        ...padding,
        maxWidth: widestHome + 2 * inset,
        paddingBottom: space.largest,
      }}
      accent={colors.brand}
      waitText={t('Please Wait')}
      onRefresh={onRefresh}
    />
  )
}
