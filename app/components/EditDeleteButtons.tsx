import type {EditDeleteMenuProps} from '#/components/EditDeleteMenu'
import {IconButton} from '#/components/IconButton'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {trashIcon} from '#/icons/trashIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** The same as `EditDeleteMenu` where there is room for a button each. */
export function EditDeleteButtons({editLabel, onEdit, onDelete}: EditDeleteMenuProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <>
      {onEdit ? <IconButton icon={pencilSimpleIcon} label={editLabel ?? t('Edit')} onPress={onEdit} /> : null}
      {onDelete ? (
        <IconButton
          icon={trashIcon}
          color={colors.asText(colors.error)}
          label={t('Delete')}
          onPress={onDelete}
        />
      ) : null}
    </>
  )
}
