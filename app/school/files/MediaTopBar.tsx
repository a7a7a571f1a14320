/*
 * Draws the row above full-screen media: a white back button, a one-line heading and whatever
 * action the screen passes in. It holds no state of its own, and going back is left to the router.
 */
import type {ReactNode} from 'react'
import {View} from 'react-native'
import {IconButton} from '#/components/IconButton'
import {Text} from '#/components/Text'
import {arrowLeftIcon} from '#/icons/arrowLeftIcon'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {Router} from '#/shell/router/Router'
import {usePageTitle} from '#/shell/router/usePageTitle'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

/** Stands over photos and videos that fill the screen. */
export function MediaTopBar({title, action}: {title?: string | undefined; action: ReactNode}) {
  const {t} = useTexts()
  // Added to the top padding, so that the buttons stay below the status bar or a notch.
  const {top} = useSafeAreaInsets()
  // A browser shows its tabs' names to the next user, too.
  usePageTitle(t('Media'))
  const back = () => service(Router).back()
  // Without a title, or with an empty one, the heading stays in the row and is read aloud as the
  // word for media.
  return (
    <View role="banner" style={[beside.small, {padding: space.tiny, paddingTop: top + space.tiny}]}>
      <IconButton icon={arrowLeftIcon} label={t('Back')} color="#FFFFFF" onPress={back} directional />
      <Text
        role="heading"
        aria-level={1}
        aria-label={title || t('Media')}
        variant="subtitle"
        color="#FFFFFF"
        numberOfLines={1}
        grow
      >
        {title}
      </Text>
      {action}
    </View>
  )
}
