import {useEffect, useState} from 'react'
import {View} from 'react-native'
import {type Banner, BannerCubit} from '#/components/floating/BannerCubit'
import {floatingLook} from '#/components/floating/floatingLook'
import {IconTile} from '#/components/IconTile'
import {Text} from '#/components/Text'
import {bellIcon} from '#/icons/bellIcon'
import {DragHandle} from '#/platform/drag-handle'
import {Motion} from '#/platform/motion'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {AlertView} from '#/platform/spoken'
import {service} from '#/shell/service'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const displayTime = 5000

/** News at the head of the screen, which goes by itself, or when it is pushed up. */
export function BannerView({banner}: {banner: Banner}) {
  const colors = useColors()
  const {top} = useSafeAreaInsets()
  const [pushed, setPushed] = useState(0)
  const [isShown, setIsShown] = useState(true)
  const dismiss = () => setIsShown(false)
  useEffect(() => {
    const timer = setTimeout(dismiss, displayTime)
    return () => clearTimeout(timer)
  }, [])
  const news = [banner.title, banner.body].filter(Boolean).join(', ')
  const open = () => {
    if (isShown) banner.onPress()
    dismiss()
  }
  return (
    <Motion
      shown={isShown}
      from="above"
      enter={280}
      leave={280}
      onGone={() => service(BannerCubit).dismiss(banner)}
      style={{position: 'absolute', top: top + 8, start: 8, end: 8}}
    >
      <AlertView
        text={news}
        style={{
          alignSelf: 'center',
          width: '100%',
          maxWidth: 560,
          ...floatingLook(colors),
          transform: [{translateY: pushed}],
        }}
      >
        <DragHandle
          label={news}
          onPress={open}
          onDrag={distance => setPushed(Math.min(0, distance))}
          onDrop={(distance = 0) => (distance < -24 ? dismiss() : setPushed(0))}
        >
          <View style={[beside.medium, {padding: space.medium}]}>
            <IconTile icon={bellIcon} />
            <View style={{flex: 1}}>
              <Text weight="medium" numberOfLines={1}>
                {banner.title}
              </Text>
              {banner.body ? (
                <Text variant="label" weight="regular" tone="muted" numberOfLines={2}>
                  {banner.body}
                </Text>
              ) : null}
            </View>
          </View>
        </DragHandle>
      </AlertView>
    </Motion>
  )
}
