import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {trashIcon} from '#/icons/trashIcon'
import {useTexts} from '#/shell/texts/useTexts'

export interface EditDeleteMenuProps {
  /** "Edit" unless told otherwise. */
  editLabel?: string
  /** Missing where the user may not edit. */
  onEdit: (() => void) | false | undefined
  onDelete: (() => void) | false | undefined
}

/** The menu of most rows: to edit their record, and to delete it. */
export function EditDeleteMenu({editLabel, onEdit, onDelete}: EditDeleteMenuProps) {
  const {t} = useTexts()
  return (
    <MoreOptionsButton
      items={[
        onEdit && {icon: pencilSimpleIcon, label: editLabel ?? t('Edit'), onPress: onEdit},
        onDelete && {icon: trashIcon, label: t('Delete'), onPress: onDelete, isDestructive: true},
      ]}
    />
  )
}
