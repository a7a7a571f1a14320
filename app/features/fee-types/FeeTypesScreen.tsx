import {Fragment} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {RowName} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {FeeTypeCard} from '#/features/fee-types/FeeTypeCard'
import {type FeeGroup, feeGroupsOf} from '#/features/fee-types/feeGroupsOf'
import {TuitionTemplatesBloc} from '#/features/fee-types/TuitionTemplatesBloc'
import {plusIcon} from '#/icons/plusIcon'
import {tagIcon} from '#/icons/tagIcon'
import {useShownYear} from '#/school/finance/useShownYear'
import {YearPills} from '#/school/finance/YearPills'
import {hasPermission} from '#/session/permissions'
import {isSubjectBasedSchool} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useLoad} from '#/state/useHolder'

/** The school's fee types of one year. */
export function FeeTypesScreen() {
  const {t} = useTexts()
  const templates = useHolder(TuitionTemplatesBloc)
  const year = useShownYear()
  const session = useSession()
  const mayManage = hasPermission(session, 'TUITION_MANAGE')
  useFeedback(templates)
  useLoad(() => year.isKnown && templates.loadTemplates({academic_year_id: year.id}), [year.isKnown, year.id])
  const add = () => {
    // A new fee type belongs to the present year, so the page shows that.
    if (session.currentAcademicYearId) year.choose(session.currentAcademicYearId)
    void service(Router).push('/supervisor/tuition-templates/form')
  }
  return (
    <Screen
      title={t('Tuition fee types')}
      action={mayManage && <Button icon={plusIcon} label={t('Add a fee type')} onPress={add} />}
    >
      <HolderList
        holder={templates}
        part="templates"
        select={all => feeGroupsOf(all, isSubjectBasedSchool(session) ? 'subject' : undefined)}
        keyOf={({kind}) => kind}
        nameOf={({title}) => t(title)}
        rowHeight={88}
        gap={space.large}
        intro={
          <View style={{paddingBottom: space.medium}}>
            <YearPills year={year} />
          </View>
        }
        empty={{icon: tagIcon, message: t('No fee types yet')}}
        row={group => <FeeTypeGroup group={group} mayManage={mayManage} />}
      />
    </Screen>
  )
}

function FeeTypeGroup({group: {kind, title, feeTypes}, mayManage}: {group: FeeGroup; mayManage: boolean}) {
  const {t} = useTexts()
  return (
    <View style={stacked.small}>
      <Text role="heading" variant="subtitle" weight="bold">
        {t(title)}
      </Text>
      {feeTypes.length === 0 ? <Text tone="muted">{t('No fee types yet')}</Text> : null}
      {feeTypes.map((feeType, index) => (
        <Fragment key={feeType.id}>
          {kind === 'grade' && feeType.grade?.name !== feeTypes[index - 1]?.grade?.name ? (
            <Text role="heading" tone="muted" weight="medium">
              {feeType.grade?.name}
            </Text>
          ) : null}
          <RowName name={feeType.name}>
            <FeeTypeCard feeType={feeType} mayManage={mayManage} />
          </RowName>
        </Fragment>
      ))}
    </View>
  )
}
