import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {DeletePreviewNotice} from '#/components/deletion/DeletePreviewNotice'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Icon} from '#/components/Icon'
import {SkeletonBox} from '#/components/SkeletonBox'
import {Text} from '#/components/Text'
import {useErrorText} from '#/components/useErrorText'
import {trashIcon} from '#/icons/trashIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {columns, stacked} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {LoadableValueHolder} from '#/state/LoadableValueHolder'
import {useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'

interface DeletePreviewDialogFrameProps<Preview> {
  title: string
  /** The name of the record to be deleted. */
  subtitle: string
  /** Asks the server what the deletion would do. */
  load: () => Promise<Preview>
  canConfirm: (preview: Preview) => boolean
  onConfirm: () => void
  onCancel: () => void
  children: (preview: Preview) => ReactNode
}

/** Tells what a deletion would do before it can be confirmed. */
export function DeletePreviewDialogFrame<Preview>({
  title,
  subtitle,
  load,
  canConfirm,
  onConfirm,
  onCancel,
  children,
}: DeletePreviewDialogFrameProps<Preview>) {
  const {t} = useTexts()
  const preview = useOwnHolder(() => new DeletePreview(load))
  useLoad(() => preview.reload())
  const {value, error} = useHolderState(preview)
  return (
    <View style={{flexShrink: 1, gap: space.large}}>
      <Heading title={title} subtitle={subtitle} />
      {/* No view in it takes the focus: without its own, the keyboard could not scroll it. */}
      <SheetScroll aria-live="polite" tabIndex={0} contentContainerStyle={stacked.medium}>
        {value ? (
          children(value)
        ) : error ? (
          <LoadFailure error={error} onRetry={() => preview.reload()} />
        ) : (
          <Waiting />
        )}
      </SheetScroll>
      <View style={[columns.small, {justifyContent: 'flex-end'}]}>
        <Button look="plain" label={t('Cancel')} onPress={onCancel} />
        <Button
          isDestructive
          label={t('Delete')}
          isDisabled={!value || !canConfirm(value)}
          onPress={onConfirm}
        />
      </View>
    </View>
  )
}

class DeletePreview<Preview> extends LoadableValueHolder<Preview> {
  constructor(protected readonly load: () => Promise<Preview>) {
    super()
  }
}

function Heading({title, subtitle}: {title: string; subtitle: string}) {
  const colors = useColors()
  return (
    <View style={{alignItems: 'center', gap: space.small}}>
      <View
        style={{
          padding: space.medium,
          borderRadius: corners.round,
          backgroundColor: withOpacity(colors.error, tinted),
        }}
      >
        <Icon icon={trashIcon} size={28} color={colors.asText(colors.error)} />
      </View>
      <Text role="heading" variant="title" align="center">
        {title}
      </Text>
      <Text weight="bold" align="center">
        {subtitle}
      </Text>
    </View>
  )
}

function LoadFailure({error, onRetry}: {error: unknown; onRetry: () => void}) {
  const {t} = useTexts()
  return (
    <View style={{alignItems: 'flex-start', gap: space.small}}>
      <DeletePreviewNotice lines={[t('deletePreview.loadFailed'), useErrorText(error)]} />
      <Button look="plain" isFlush label={t('Retry')} onPress={onRetry} />
    </View>
  )
}

function Waiting() {
  return (
    <View style={stacked.small}>
      <SkeletonBox height={56} />
      <SkeletonBox height={44} />
      <SkeletonBox height={44} />
    </View>
  )
}
