import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SummaryBanner} from '#/components/SummaryBanner'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import {openCategoryForm} from '#/features/assessments/openCategoryForm'
import type {AssessmentCategory} from '#/features/assessments/records'
import {plusIcon} from '#/icons/plusIcon'
import {shapesIcon} from '#/icons/shapesIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The school's types of assessment, one of which is the exam. */
export function AssessmentCategoriesScreen() {
  const {t} = useTexts()
  const page = usePage()
  const setup = useHolder(AssessmentSetupBloc)
  const count = useHolderState(setup, ({categories}) => categories.length)
  const session = useSession()
  const mayAdd = hasPermission(session, 'ASSESSMENT_CREATE')
  useFeedback(setup)
  useLoad(() => setup.loadAssessmentSetup())
  return (
    <Screen
      title={t('Assessment Types')}
      subtitle={t('Assessment Setup')}
      action={
        mayAdd && <Button icon={plusIcon} label={t('Add category')} onPress={() => openCategoryForm(page)} />
      }
    >
      <HolderList
        holder={setup}
        part="categories"
        header={<SummaryBanner icon={shapesIcon} count={count} label={t('Assessment Types')} />}
        empty={{
          icon: shapesIcon,
          message: t('No assessment categories'),
          detail: mayAdd ? t('Add category') : undefined,
        }}
        row={(category, handle) => <CategoryCard category={category} handle={handle} />}
        onMove={
          hasPermission(session, 'ASSESSMENT_UPDATE') &&
          ((from, to) => setup.reorderAssessmentCategory(from, to))
        }
      />
    </Screen>
  )
}

function CategoryCard({category, handle}: {category: AssessmentCategory; handle: ReactNode}) {
  const {id, name, is_exam, is_default} = category
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const setup = useHolder(AssessmentSetupBloc)
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: name,
      message: t('Are you sure you want to delete this category?'),
    })
    if (isSure) void setup.deleteAssessmentCategory(id)
  }
  return (
    <SurfaceCard padding={space.small} style={beside.small}>
      {handle}
      <View style={{flex: 1, minHeight: 48, justifyContent: 'center', gap: space.tiny}}>
        <Text weight="medium">{name}</Text>
        {is_exam || is_default ? (
          <View style={wrapped.tiny}>
            {is_exam ? <StatusChip isDense label={t('The exam')} color={colors.amber} /> : null}
            {is_default ? <StatusChip isDense label={t('Default category')} color={colors.brand} /> : null}
          </View>
        ) : null}
      </View>
      <EditDeleteMenu
        onEdit={hasPermission(session, 'ASSESSMENT_UPDATE') && (() => openCategoryForm(page, category))}
        onDelete={hasPermission(session, 'ASSESSMENT_DELETE') && remove}
      />
    </SurfaceCard>
  )
}
