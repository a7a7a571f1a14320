import {View} from 'react-native'
import {Button} from '#/components/Button'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {PageHead} from '#/components/PageHead'
import {RowText} from '#/components/RowText'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {infoIcon} from '#/icons/infoIcon'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useLoad} from '#/state/useHolder'

/** A student's subjects. */
export function StudentSubjectsView({extra: student}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const subjects = useHolder(SubjectsBloc)
  useLoad(() => subjects.loadSubjects({student_user_id: student.user_id}))
  return (
    <Screen title={t('Subjects')} subtitle={studentDisplayName(student)}>
      <EnrollmentsNote student={student} />
      <HolderList
        holder={subjects}
        part="subjects"
        empty={{icon: bookOpenIcon, message: t('No subjects')}}
        row={subject => <SubjectRow subject={subject} />}
      />
    </Screen>
  )
}

/** Says that subjects follow from the enrollments, and leads there. */
function EnrollmentsNote({student}: {student: StudentSummary}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <PageHead style={beside.medium}>
      <Icon icon={infoIcon} size={20} color={colors.asText(colors.brand)} />
      <RowText
        end={
          <Button
            look="tinted"
            height={44}
            label={t('enroll.open')}
            onPress={() => service(Router).push('/supervisor/students/enrollments', student)}
          />
        }
      >
        <Text variant="label" weight="regular">
          {t('enroll.subjectsNote')}
        </Text>
      </RowText>
    </PageHead>
  )
}

function SubjectRow({subject}: {subject: SubjectItem}) {
  const texts = useTexts()
  const terms = subject.terms.length > 0 && subjectTermsLabel(subject, texts)
  return (
    <SurfaceCard padding={space.medium}>
      <View style={beside.medium}>
        <IconTile icon={bookOpenIcon} />
        <View style={{flex: 1}}>
          <Text weight="medium">{subject.name}</Text>
          <Text variant="caption" tone="muted">
            {[subject.grade?.name ?? texts.t('Without grade'), terms].filter(Boolean).join(' · ')}
          </Text>
        </View>
      </View>
    </SurfaceCard>
  )
}
