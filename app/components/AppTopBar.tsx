import {type ReactNode, useState} from 'react'
import {type Text as NativeText, useWindowDimensions, View} from 'react-native'
import {useIsInEmbeddedPane} from '#/components/embeddedPane'
import {FittingText} from '#/components/FittingText'
import {IconButton} from '#/components/IconButton'
import {useIsTextLarge, useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {arrowLeftIcon} from '#/icons/arrowLeftIcon'
import {useReaderFocus} from '#/platform/page-focus'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {isStaffRole} from '#/session/AppRole'
import {goBack} from '#/session/goBack'
import {currentUserRole} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {usePageTitle} from '#/shell/router/usePageTitle'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const buttonWidth = 44

const titleWidths = {phone: undefined, tablet: 840, desktop: 1200}

export interface AppTopBarProps {
  title: string
  /**
   * The title of the browser's tab, for a page whose own title names somebody or is in people's own words: the
   * browser's history would show it to the next user.
   */
  tabTitle?: string
  /** Stands before the title: a picture of the page's person. */
  picture?: ReactNode
  subtitle?: string | undefined
  /** Stands in place of the back button. */
  leading?: ReactNode
  actions?: ReactNode
  /** Tabs or filters under the bar. */
  bottom?: ReactNode
}

/** A page's title and what goes with it. A page that stands inside another one shows only what is under its bar. */
export function AppTopBar({
  title,
  tabTitle = title,
  picture,
  subtitle,
  leading,
  actions,
  bottom,
}: AppTopBarProps) {
  const colors = useColors()
  const {top} = useSafeAreaInsets()
  const maxWidth = titleWidths[useScreenSize()]
  const {width} = useWindowDimensions()
  const isLarge = useIsTextLarge()
  const [actionsWidth, setActionsWidth] = useState(0)
  usePageTitle(tabTitle)
  const heading = useReaderFocus<NativeText>(true)
  if (useIsInEmbeddedPane())
    return bottom ? <View style={{backgroundColor: colors.surface}}>{bottom}</View> : null
  return (
    <View
      role="banner"
      style={{
        backgroundColor: colors.surface,
        paddingTop: top,
        borderBottomWidth: 1,
        borderColor: colors.outline,
      }}
    >
      <View style={{minHeight: 56, flexDirection: 'row', alignItems: 'center', padding: space.tiny}}>
        <View style={{minWidth: buttonWidth}}>{leading ?? <BackButton />}</View>
        <Balance width={actionsWidth - buttonWidth} />
        {picture}
        <View style={{flexShrink: 1, alignItems: 'center', paddingHorizontal: space.tiny, maxWidth}}>
          <FittingText
            ref={heading}
            role="heading"
            aria-level={1}
            weight="medium"
            tone="accent"
            align="center"
            numberOfLines={isLarge ? 2 : 1}
            isRoomFixed={false}
            text={title}
            size={17}
            room={width - buttonWidth - actionsWidth - 4 * space.tiny}
          />
          {subtitle ? (
            <Text variant="caption" tone="muted" align="center" numberOfLines={2}>
              {subtitle}
            </Text>
          ) : null}
        </View>
        <Balance width={buttonWidth - actionsWidth} />
        <View
          onLayout={({nativeEvent}) => setActionsWidth(nativeEvent.layout.width)}
          style={{flexDirection: 'row'}}
        >
          {actions}
        </View>
      </View>
      {bottom}
    </View>
  )
}

/**
 * Makes up for the wider buttons on the title's other side, as long as there is room. It gives way long before the
 * title does: in browsers a title that is narrower by a hundredth of a pixel takes two lines.
 */
function Balance({width}: {width: number}) {
  return <View style={{flexBasis: Math.max(0, width), flexGrow: 1, flexShrink: 100_000}} />
}

function BackButton() {
  const {t} = useTexts()
  if (!isStaffRole(currentUserRole(useSession()))) return null
  return <IconButton icon={arrowLeftIcon} label={t('Back')} onPress={goBack} directional />
}
