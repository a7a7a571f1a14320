import {useState} from 'react'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {PersonRow} from '#/components/PersonRow'
import {SearchSheet} from '#/components/SearchSheet'
import {SectionTeachersBloc} from '#/features/timetable/SectionTeachersBloc'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder} from '#/state/useHolder'

interface TeacherChoice {
  /** Undefined for nobody. */
  readonly id: string | undefined
}

interface SectionTeacherPickerProps {
  /** The teachers of the subject in the section: they come first. */
  assigned: readonly string[]
  chosenId: string | undefined
  onPick: (choice: TeacherChoice) => void
}

/** Lets the user pick a lesson's teacher, or nobody; undefined when the sheet is left. */
export const showSectionTeacherPicker = (
  page: PageScope,
  given: Omit<SectionTeacherPickerProps, 'onPick'>,
): Promise<TeacherChoice | undefined> =>
  openSheet<TeacherChoice>(page, close => <SectionTeacherPicker {...given} onPick={close} />)

function SectionTeacherPicker({assigned, chosenId, onPick}: SectionTeacherPickerProps) {
  const {t} = useTexts()
  const colors = useColors()
  const [query, setQuery] = useState('')
  const wanted = normalizeArabicSearchText(query)
  const isAssigned = ({id}: SchoolUserRecord) => assigned.includes(id)
  const inOrder = (teachers: readonly SchoolUserRecord[]) =>
    teachers
      .filter(teacher => normalizeArabicSearchText(staffDisplayName(teacher)).includes(wanted))
      .sort(
        (one, other) =>
          Number(isAssigned(other)) - Number(isAssigned(one)) ||
          staffDisplayName(one).localeCompare(staffDisplayName(other)),
      )
  return (
    <SearchSheet
      title={t('field.teacher')}
      hint={t('Search')}
      onSearch={setQuery}
      filters={
        <Button
          look="tinted"
          icon={prohibitIcon}
          label={t('slotForm.noTeacher')}
          onPress={() => onPick({id: undefined})}
        />
      }
    >
      <HolderList
        holder={useHolder(SectionTeachersBloc)}
        part="teachers"
        isInSheet
        select={inOrder}
        nameOf={staffDisplayName}
        empty={{icon: chalkboardTeacherIcon, message: t('No results')}}
        row={teacher => (
          <PersonRow
            name={staffDisplayName(teacher)}
            detail={isAssigned(teacher) ? undefined : t('not assigned')}
            onPress={() => onPick({id: teacher.id})}
          >
            {teacher.id === chosenId ? (
              <Icon icon={checkCircleIcon} size={22} look="fill" color={colors.asText(colors.brand)} />
            ) : null}
          </PersonRow>
        )}
      />
    </SearchSheet>
  )
}
