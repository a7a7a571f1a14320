import {useRef} from 'react'
import {View} from 'react-native'
import {type MoreOptionsItem, openMenu} from '#/components/floating/openMenu'
import {IconButton} from '#/components/IconButton'
import {useNameInRow} from '#/components/rowName'
import {dotsThreeVerticalIcon} from '#/icons/dotsThreeVerticalIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

interface MoreOptionsButtonProps {
  items: readonly (MoreOptionsItem | false | undefined)[]
  isDisabled?: boolean
}

/**
 * A menu with the further actions of a row or page; nothing is shown without any. Items that depend on a condition are
 * written `mayEdit && {…}`.
 */
export function MoreOptionsButton({items, isDisabled = false}: MoreOptionsButtonProps) {
  const {t} = useTexts()
  const name = useNameInRow(t('More options'))
  const page = usePage()
  const place = useRef<View>(null)
  const offered = items.filter(item => item !== false && item !== undefined)
  if (offered.length === 0) return null
  return (
    <View ref={place}>
      <IconButton
        icon={dotsThreeVerticalIcon}
        label={t('More options')}
        isDisabled={isDisabled}
        onPress={() => openMenu(page, place, offered, name)}
      />
    </View>
  )
}
