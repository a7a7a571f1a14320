import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {imageBrokenIcon} from '#/icons/imageBrokenIcon'
import {paperPlaneTiltIcon} from '#/icons/paperPlaneTiltIcon'
import {playCircleIcon} from '#/icons/playCircleIcon'
import {trashIcon} from '#/icons/trashIcon'
import {xIcon} from '#/icons/xIcon'
import {useKeyboardHeight} from '#/platform/keyboard'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {Pager} from '#/platform/pager'
import {Picture} from '#/platform/picture'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {Zoomable} from '#/school/files/Zoomable'
import {goBack} from '#/session/goBack'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The photos and videos that the user has picked, and the text for them. */
export interface MediaPreview {
  readonly files: readonly LocalFile[]
  readonly caption: string
}

/** The files that were not removed, with the caption. */
export type MediaPreviewResult = MediaPreview

const white = '#FFFFFF'

/** A last look at photos and videos before they are attached. */
export function MediaPreviewScreen({extra}: ScreenProps<MediaPreview>) {
  const {t, direction} = useTexts()
  const insets = useSafeAreaInsets()
  const keyboard = useKeyboardHeight()
  const [files, setFiles] = useState(extra.files)
  const [caption, setCaption] = useState(extra.caption)
  const [index, setIndex] = useState(0)
  const router = service(Router)
  const hasSeveral = files.length > 1
  const place = hasSeveral ? t('media.preview.counter', {n: index + 1, m: files.length}) : ''

  const deleteCurrent = () => {
    const left = files.filter((_, place) => place !== index)
    if (left.length === 0) return goBack()
    setFiles(left)
    setIndex(Math.min(index, left.length - 1))
  }
  // Leaving keeps the text from before, so only changes count.
  useAskBeforeLeaving(caption.trim() !== extra.caption.trim())
  const send = () => router.pop({files, caption: caption.trim()} satisfies MediaPreviewResult)

  return (
    <View style={{flex: 1, backgroundColor: '#000000', paddingTop: insets.top}}>
      <View
        role="banner"
        style={{
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'space-between',
          padding: space.tiny,
        }}
      >
        <IconButton icon={xIcon} label={t('Close')} color={white} onPress={goBack} />
        <Text role="heading" aria-level={1} aria-label={place || t('Media')} color={white}>
          {place}
        </Text>
        <IconButton movesAway icon={trashIcon} label={t('Delete')} color={white} onPress={deleteCurrent} />
      </View>
      <View role="main" style={{flex: 1}}>
        <Pager
          label={t('Media')}
          index={index}
          onChange={setIndex}
          direction={direction}
          autoFocus
          pages={files.map((file, place) =>
            // Each takes megabytes of the phone's memory.
            Math.abs(place - index) > 1 ? <View key={file.uri} /> : <MediaPage key={file.uri} file={file} />,
          )}
        />
        <View
          style={{
            gap: space.medium,
            width: '100%',
            maxWidth: 720,
            alignSelf: 'center',
            padding: space.medium,
            paddingBottom: space.medium + (keyboard || insets.bottom),
          }}
        >
          {hasSeveral ? <Thumbnails files={files} index={index} onPress={setIndex} /> : null}
          <View style={{flexDirection: 'row', alignItems: 'flex-end', gap: space.small}}>
            <View style={{flex: 1}}>
              <TextField
                value={caption}
                onChange={setCaption}
                hint={t('media.preview.caption.hint')}
                mostLines={4}
              />
            </View>
            <SendButton onPress={send} />
          </View>
        </View>
      </View>
    </View>
  )
}

function SendButton({onPress}: {onPress: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <Pressable
      label={t('Send')}
      onPress={onPress}
      style={{
        width: 52,
        height: 52,
        borderRadius: corners.round,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: colors.asFill(colors.brand),
      }}
    >
      <Icon icon={paperPlaneTiltIcon} look="fill" color={colors.onFill} directional />
    </Pressable>
  )
}

/** By the name alone: the page shows soon enough whether the device can play it. */
const isVideoFileName = (name: string) => /\.(mp4|mov|m4v|webm|3gp|mkv|avi)$/i.test(name)

function MediaPage({file}: {file: LocalFile}) {
  const {t} = useTexts()
  if (isVideoFileName(file.name)) {
    return (
      <View
        style={{
          flex: 1,
          alignItems: 'center',
          justifyContent: 'center',
          gap: space.small,
          padding: space.larger,
        }}
      >
        <Icon icon={playCircleIcon} size={72} color={white} />
        <Text color={white} numberOfLines={1}>
          {file.name}
        </Text>
        <Text variant="label" color="#FFFFFFB3">
          {t('notif.attach.videoLabel')}
        </Text>
      </View>
    )
  }
  return (
    <Zoomable most={2.5}>
      {enlarged => <PickedPicture file={file} fit="contain" enlarged={enlarged} iconSize={72} />}
    </Zoomable>
  )
}

interface PickedPictureProps {
  file: LocalFile
  fit: 'cover' | 'contain'
  enlarged?: number
  iconSize: number
}

function PickedPicture({file, fit, enlarged, iconSize}: PickedPictureProps) {
  const [isBroken, setIsBroken] = useState(false)
  return isBroken ? (
    <View style={{flex: 1, alignItems: 'center', justifyContent: 'center'}}>
      <Icon icon={imageBrokenIcon} size={iconSize} color="#FFFFFFB3" />
    </View>
  ) : (
    <Picture
      source={file.uri}
      fit={fit}
      enlarged={enlarged}
      label={file.name}
      onError={() => setIsBroken(true)}
      style={{flex: 1}}
    />
  )
}

interface ThumbnailsProps {
  files: readonly LocalFile[]
  index: number
  onPress: (index: number) => void
}

function Thumbnails({files, index, onPress}: ThumbnailsProps) {
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={stacked.small}>
      {files.map((file, place) => (
        <Pressable
          key={file.uri}
          label={file.name}
          isChosen={place === index}
          onPress={() => onPress(place)}
          style={{
            width: 52,
            height: 52,
            borderRadius: corners.small,
            overflow: 'hidden',
            borderWidth: 2,
            borderColor: place === index ? white : '#00000000',
            backgroundColor: '#333333',
          }}
        >
          {isVideoFileName(file.name) ? (
            <View style={{flex: 1, alignItems: 'center', justifyContent: 'center'}}>
              <Icon icon={playCircleIcon} color={white} />
            </View>
          ) : (
            <PickedPicture file={file} fit="cover" iconSize={24} />
          )}
        </Pressable>
      ))}
    </ScrollView>
  )
}
