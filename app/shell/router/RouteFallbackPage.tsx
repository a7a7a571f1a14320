import {useEffect} from 'react'
import {View} from 'react-native'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {useLeavePage} from '#/session/useLeavePage'
import type {Route} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

/** Stands where a page was opened without what it needs, as by its address, and leads on or back. */
export function RouteFallbackPage({target}: {target: NonNullable<Route['without']>}) {
  const {t} = useTexts()
  const leave = useLeavePage()
  useEffect(() => {
    if (target !== 'notice') leave(() => service(Router).replace(target))
  }, [target])
  return (
    <Screen title={t('Sudrin')}>
      <View style={{flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.larger}}>
        <Text align="center">{t('Something went wrong')}</Text>
      </View>
    </Screen>
  )
}
