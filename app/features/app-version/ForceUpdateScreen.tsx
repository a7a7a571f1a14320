import {useEffect} from 'react'
import {ScrollView} from 'react-native'
import {Button} from '#/components/Button'
import {IconTile} from '#/components/IconTile'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {AppVersionChecker} from '#/features/app-version/AppVersionChecker'
import {arrowClockwiseIcon} from '#/icons/arrowClockwiseIcon'
import {arrowSquareOutIcon} from '#/icons/arrowSquareOutIcon'
import {downloadSimpleIcon} from '#/icons/downloadSimpleIcon'
import {openLink} from '#/platform/links/openLink'
import {loadAgain, reloadIfReplaced} from '#/platform/program-release'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolderState} from '#/state/useHolder'

/** The only page while this version may no longer be used. */
export function ForceUpdateScreen() {
  const {t} = useTexts()
  const {requiredUpdate} = useHolderState(service(AppVersionChecker))
  const {message, storeUrl} = requiredUpdate ?? {}
  const update = loadAgain ?? (storeUrl ? () => openStoreLink(storeUrl) : undefined)
  useEffect(() => service(Router).interceptBack(() => {}), [])
  useEffect(() => void reloadIfReplaced(), [])
  return (
    <Screen>
      <ScrollView
        contentContainerStyle={{
          flexGrow: 1,
          alignItems: 'center',
          justifyContent: 'center',
          padding: space.larger,
        }}
      >
        <SurfaceCard
          style={{
            width: '100%',
            maxWidth: 420,
            alignItems: 'center',
            gap: space.large,
            padding: space.larger,
          }}
        >
          <IconTile icon={downloadSimpleIcon} size={72} />
          <Text role="heading" aria-level={1} variant="headline" align="center">
            {t('Update Required')}
          </Text>
          <Text tone="muted" align="center">
            {message || t('A new version of the app is available. Please update to continue.')}
          </Text>
          {update ? (
            <Button
              isWide
              icon={loadAgain ? arrowClockwiseIcon : arrowSquareOutIcon}
              label={t('Update Now')}
              onPress={update}
            />
          ) : null}
        </SurfaceCard>
      </ScrollView>
    </Screen>
  )
}

function openStoreLink(address: string): void {
  openLink(address).catch(error => console.warn(`Could not open store url "${address}": ${error}`))
}
