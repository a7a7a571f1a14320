import {openSheet} from '#/components/floating/openSheet'
import {usersIcon} from '#/icons/usersIcon'
import {PeopleSearchSheet} from '#/school/users/PeopleSearchSheet'
import type {SchoolUserRecord} from '#/school/users/records'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

/** Lets the user find a parent whom the school knows already; undefined when the sheet is left. */
export const showParentSearchPicker = (page: PageScope): Promise<SchoolUserRecord | undefined> =>
  openSheet<SchoolUserRecord>(page, close => <ParentPickerSheet onPick={close} />)

function ParentPickerSheet({onPick}: {onPick: (parent: SchoolUserRecord) => void}) {
  const {t} = useTexts()
  return (
    <PeopleSearchSheet
      title={t('Search parents...')}
      hint={t('Search parents...')}
      roles={['PARENT']}
      emptyIcon={usersIcon}
      // Many have the same name, and few have an e-mail.
      detailOf={({auth}) => auth?.phone || auth?.email}
      onPick={onPick}
    />
  )
}
