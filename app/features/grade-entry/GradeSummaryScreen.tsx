import {formatScore} from '#/components/format/formatScore'
import {isolatedText} from '#/components/format/isolatedText'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import {notePencilIcon} from '#/icons/notePencilIcon'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useLoad} from '#/state/useHolder'

/** One student's marks in one subject and term. */
export function GradeSummaryScreen({extra}: ScreenProps<Pages['/supervisor/grade-summary']>) {
  const {t} = useTexts()
  const marks = useHolder(GradeEntryBloc)
  const {studentUserId = '', subjectId = '', termId} = extra ?? {}
  useLoad(() => marks.loadSubjectTermGrades(subjectId, termId))
  return (
    <Screen title={t('Grade Summary')}>
      <HolderList
        holder={marks}
        part="grades"
        select={grades => grades.filter(grade => grade.student_user_id === studentUserId)}
        empty={{message: t('No grades recorded yet'), icon: notePencilIcon}}
        row={({assessment, numeric_score, descriptive_level}) => (
          <SurfaceCard padding={space.large} style={beside.medium}>
            <Text weight="medium" numberOfLines={1} grow>
              {assessment.name}
            </Text>
            {numeric_score === null ? (
              <Text tone="muted">{descriptive_level?.label}</Text>
            ) : (
              <Text weight="bold">
                {isolatedText(`${formatScore(numeric_score)}/${formatScore(assessment.max_score)}`)}
              </Text>
            )}
          </SurfaceCard>
        )}
      />
    </Screen>
  )
}
