import {View} from 'react-native'
import {Button} from '#/components/Button'
import {ErrorNotice} from '#/components/ErrorNotice'
import {openSheet} from '#/components/floating/openSheet'
import {IconLine} from '#/components/IconLine'
import {PickerSheet} from '#/components/PickerSheet'
import {SelectionField} from '#/components/SelectionField'
import {Spinner} from '#/components/Spinner'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {useComposer} from '#/features/announcement-composer/useComposer'
import type {AssessmentCategory} from '#/features/assessments/records'
import {examIcon} from '#/icons/examIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {usePage} from '#/state/useHolder'

/** Whether the announcement is of an exam, homework or another type of assessment. */
export function AssessmentKindCard() {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const {composer, draft, lookups} = useComposer()
  const {assessmentCategories: kinds, subjectCategoryIds} = lookups
  const [subject] = draft.selectedSubjects
  const chosen = kinds.find(({id}) => id === draft.assessmentCategoryId)
  const isKindMissingFromSubject =
    subject && chosen && subjectCategoryIds && !subjectCategoryIds.has(chosen.id)

  const option = (kind: AssessmentCategory, close: (id: string) => void) => ({
    key: kind.id,
    label: kind.name,
    icon: kind.is_exam ? examIcon : listChecksIcon,
    detail: subjectCategoryIds?.has(kind.id) ? t('composer.kind.inSubject') : undefined,
    isChosen: kind === chosen,
    onPick: () => close(kind.id),
  })
  const choose = async () => {
    const own = kinds.filter(({id}) => subjectCategoryIds?.has(id))
    const others = kinds.filter(({id}) => !subjectCategoryIds?.has(id))
    const id = await openSheet<string>(page, close => (
      <PickerSheet
        title={t('ann.assessment.kind')}
        icon={listChecksIcon}
        options={[...own, ...others].map(kind => option(kind, close))}
      />
    ))
    if (id) composer.set({assessmentCategoryId: id})
  }
  const openAssessments = async () => {
    await service(Router).push('/supervisor/assessments', {
      subjectId: subject?.id,
      termId: session.currentTermId,
    })
    // A missing type may have been added on that page.
    for (const part of ['assessmentCategories', 'subjectCategoryIds'] as const) {
      void composer.lookups.reload(part)
    }
  }
  const {status, error} = lookups.loads.assessmentCategories ?? {}
  if (status === 'failure' && kinds.length === 0) {
    return <ErrorNotice error={error} onRetry={() => void composer.lookups.reload('assessmentCategories')} />
  }
  if (kinds.length === 0) {
    return (
      <SurfaceCard padding={space.large}>
        {status === 'success' ? (
          <Text tone="muted">{t('ann.assessment.noKinds')}</Text>
        ) : (
          <Spinner size={24} />
        )}
      </SurfaceCard>
    )
  }
  return (
    <SurfaceCard padding={space.large}>
      <View style={stacked.medium}>
        <SelectionField
          label={t('ann.assessment.kind')}
          icon={chosen?.is_exam ? examIcon : listChecksIcon}
          value={chosen?.name}
          onPress={choose}
        />
        {isKindMissingFromSubject ? <IconLine text={t('composer.kind.missingNote')} /> : null}
        {isKindMissingFromSubject && hasPermission(session, 'ASSESSMENT_CREATE') ? (
          <Button
            look="plain"
            isFlush
            label={t('composer.kind.openAssessments')}
            onPress={() => void openAssessments()}
          />
        ) : null}
      </View>
    </SurfaceCard>
  )
}
