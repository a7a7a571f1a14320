import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {HolderList} from '#/components/HolderList'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {plusIcon} from '#/icons/plusIcon'
import {classNameOf} from '#/school/students/records'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** All teachers' classes and subjects. */
export function TeacherAssignmentsScreen() {
  const {t} = useTexts()
  const assignments = useHolder(TeacherAssignmentsBloc)
  const {total} = useHolderState(assignments, state => state.assignments)
  const isKnown = useHolderState(assignments, () => assignments.has('assignments'))
  const mayManage = hasPermission(useSession(), 'TEACHING_ASSIGNMENT_MANAGE')
  const [search, setSearch] = useState('')
  useLoadOfYear(yearId => assignments.loadTeacherAssignments(yearId))
  const add = () => service(Router).push('/supervisor/teacher-assignments/create')
  return (
    <Screen
      title={t('Teacher Assignments')}
      subtitle={isKnown ? t('{count} assignments', {count: total}) : undefined}
      action={mayManage && <Button icon={plusIcon} label={t('Add Assignment')} onPress={add} />}
    >
      <SearchBar hint={t('Search teachers or staff...')} onSearch={setSearch} />
      <HolderList
        holder={assignments}
        part="assignments"
        siftedBy={search}
        rowHeight={80}
        gap={space.medium}
        select={all => all.filter(item => matchesAssignmentSearch(item, search))}
        nameOf={teacherAssignmentTitle}
        empty={{icon: chalkboardTeacherIcon, message: t('No assignments found')}}
        row={item => <AssignmentCard item={item} />}
      />
    </Screen>
  )
}

const teacherAssignmentTitle = ({teacher, teacher_user_id}: TeacherAssignmentItem) =>
  fullNameOf(teacher) || teacher_user_id

function matchesAssignmentSearch(item: TeacherAssignmentItem, search: string) {
  const text = normalizeArabicSearchText(`${teacherAssignmentTitle(item)} ${item.subject.name}`)
  return text.includes(normalizeArabicSearchText(search))
}

function AssignmentCard({item}: {item: TeacherAssignmentItem}) {
  const colors = useColors()
  const name = teacherAssignmentTitle(item)
  return (
    <SurfaceCard padding={space.medium}>
      <View style={beside.medium}>
        <InitialsAvatar name={name} radius={24} />
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="medium">{name}</Text>
          <View style={wrapped.small}>
            <StatusChip isDense label={item.subject.name} color={colors.info} />
            <StatusChip isDense label={classNameOf(item)} color={colors.indigo} />
          </View>
        </View>
      </View>
    </SurfaceCard>
  )
}
