import {openSheet} from '#/components/floating/openSheet'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {busIcon} from '#/icons/busIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {PeopleSearchSheet} from '#/school/users/PeopleSearchSheet'
import type {SchoolUserRecord} from '#/school/users/records'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

interface StaffPickerOptions {
  role: 'DRIVER' | 'SUPERVISOR'
  /** Opens the form for a new person; true once that person is there and has been assigned. */
  onAddNew: () => Promise<boolean>
}

/** Lets the user pick a driver or a supervisor; undefined when the sheet is left, or somebody new was added. */
export const showStaffPickerSheet = (
  page: PageScope,
  options: StaffPickerOptions,
): Promise<SchoolUserRecord | undefined> =>
  openSheet<SchoolUserRecord>(page, close => <StaffPickerSheet {...options} onClose={close} />)

const texts = {
  DRIVER: {title: 'Add driver', hint: 'Search drivers...', addNew: 'Add a new driver'},
  SUPERVISOR: {title: 'Add supervisor', hint: 'Search supervisors…', addNew: 'Add a new supervisor'},
} as const

function StaffPickerSheet({
  role,
  onAddNew,
  onClose,
}: StaffPickerOptions & {onClose: (person?: SchoolUserRecord) => void}) {
  const {t} = useTexts()
  const {title, hint, addNew} = texts[role]
  return (
    <PeopleSearchSheet
      title={t(title)}
      hint={t(hint)}
      roles={[role]}
      emptyIcon={busIcon}
      detailOf={({auth}) => auth?.email || auth?.phone}
      onPick={onClose}
      filters={<AddNewRow label={t(addNew)} onPress={async () => (await onAddNew()) && onClose()} />}
    />
  )
}

function AddNewRow({label, onPress}: {label: string; onPress: () => void}) {
  const colors = useColors()
  return (
    <Pressable
      onPress={onPress}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        minHeight: 56,
        paddingHorizontal: space.large,
        borderRadius: corners.large,
        backgroundColor: withOpacity(colors.brand, tinted),
      }}
    >
      <Icon icon={userPlusIcon} size={22} color={colors.asText(colors.brand)} />
      <Text weight="bold" tone="accent">
        {label}
      </Text>
    </Pressable>
  )
}
