import type {ReactNode} from 'react'
import {View} from 'react-native'
import {KeyboardRoom} from '#/components/KeyboardRoom'
import {LanguageToggleButton} from '#/components/LanguageToggleButton'
import {Logo} from '#/components/Logo'
import {Text} from '#/components/Text'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {ScrollArea} from '#/platform/scroll-area'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The branded frame of the sign-in pages; the form stands in its card. */
export function SignInFrame({children}: {children: ReactNode}) {
  const {t} = useTexts()
  const colors = useColors()
  const insets = useSafeAreaInsets()
  return (
    <View role="main" style={{flex: 1}}>
      <ScrollArea
        style={{flex: 1, backgroundColor: colors.tint}}
        contentStyle={{
          flexGrow: 1,
          alignItems: 'center',
          paddingTop: insets.top + space.small,
          paddingBottom: insets.bottom + space.larger,
          paddingHorizontal: space.large,
        }}
      >
        <View style={{alignSelf: 'stretch', alignItems: 'flex-end'}}>
          <LanguageToggleButton />
        </View>
        <View
          style={{flexGrow: 1, justifyContent: 'center', alignItems: 'center', width: '100%', maxWidth: 420}}
        >
          <Logo size={88} />
          <View style={{height: 12}} />
          <Text tone="muted" align="center">
            {t('Track your children moment by moment')}
          </Text>
          <View
            style={{
              alignSelf: 'stretch',
              marginTop: space.largest,
              padding: space.larger,
              gap: space.large,
              borderRadius: corners.largest,
              backgroundColor: colors.translucentSurface,
              boxShadow: '0 8px 32px #0000000F',
            }}
          >
            {children}
          </View>
        </View>
      </ScrollArea>
      <KeyboardRoom />
    </View>
  )
}
