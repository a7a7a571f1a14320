import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useIsTextLarge} from '#/components/screenSize'
import {checkIcon} from '#/icons/checkIcon'
import {xIcon} from '#/icons/xIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'

interface RejectApproveButtonsProps {
  onReject: () => void
  onApprove: () => void
  isDisabled?: boolean
}

/** The buttons that decide on somebody's request. */
export function RejectApproveButtons({onReject, onApprove, isDisabled = false}: RejectApproveButtonsProps) {
  const {t} = useTexts()
  // Beside an icon, a large word would not fit into half a phone's width.
  const isLarge = useIsTextLarge()
  return (
    <View style={columns.medium}>
      <Button
        isEqual
        look="tinted"
        isDestructive
        icon={isLarge ? undefined : xIcon}
        label={t('Reject')}
        isDisabled={isDisabled}
        onPress={onReject}
      />
      <Button
        isEqual
        icon={isLarge ? undefined : checkIcon}
        label={t('Approve')}
        isDisabled={isDisabled}
        onPress={onApprove}
      />
    </View>
  )
}
