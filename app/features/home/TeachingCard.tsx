import {View} from 'react-native'
import {listText} from '#/components/format/listText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TilePicture} from '#/components/TilePicture'
import {groupTeachingAssignments, type TeachingSubject} from '#/features/home/groupTeachingAssignments'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/** A teacher's subjects with their sections. */
export function TeachingCard({assignments}: {assignments: readonly TeacherAssignmentItem[]}) {
  const {t} = useTexts()
  const subjects = groupTeachingAssignments(assignments)
  return (
    <SurfaceCard radius={20} style={stacked.medium}>
      {subjects.length === 0 ? <Text tone="muted">{t('teacher.home.noTeaching')}</Text> : null}
      {subjects.map(subject => (
        <TeachingRow key={subject.subjectName} subject={subject} />
      ))}
    </SurfaceCard>
  )
}

function TeachingRow({subject}: {subject: TeachingSubject}) {
  const texts = useTexts()
  const colors = useColors()
  const places = subject.groups.map(({gradeName, sectionNames}) => {
    const sections = listText(sectionNames, texts)
    return gradeName ? `${gradeName}: ${sections}` : sections
  })
  return (
    <View style={beside.medium}>
      <TilePicture icon={bookOpenIcon} color={colors.brand} size={40} />
      <View style={{flex: 1}}>
        <Text weight="medium">{subject.subjectName}</Text>
        <Text variant="caption" tone="muted">
          {places.join(' · ')}
        </Text>
      </View>
    </View>
  )
}
