import {useEffect} from 'react'
import {View} from 'react-native'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {NavigationTile} from '#/components/NavigationTile'
import {openExternalLink} from '#/components/openExternalLink'
import {Screen} from '#/components/Screen'
import {AcademicYearCard} from '#/features/academic/AcademicYearCard'
import {arrowsClockwiseIcon} from '#/icons/arrowsClockwiseIcon'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

export function AcademicYearsScreen() {
  const {t} = useTexts()
  const structure = useHolder(AcademicStructureBloc)
  const {terms} = useHolderState(structure)
  useFeedback(structure)
  useLoad(() => structure.loadAcademicYears())
  useLoad(() => structure.loadTerms())
  useFirstYear()
  return (
    <Screen title={t('Academic Years')}>
      <HolderList
        holder={structure}
        part="years"
        alongside={['terms']}
        rowHeight={180}
        empty={{
          message: t('Academic Year'),
          detail: `${t('years.firstIsOpenedForYou')}\n${settings.supportEmail}`,
          icon: calendarBlankIcon,
          actionLabel: t('about.contact'),
          onAction: () => void openExternalLink(`mailto:${settings.supportEmail}`),
        }}
        header={<WaysOn />}
        row={year => (
          <AcademicYearCard year={year} terms={terms.filter(term => term.academic_year_id === year.id)} />
        )}
      />
    </Screen>
  )
}

/** A new school's first year is opened while the program runs: the session has to load it. */
function useFirstYear() {
  const {years} = useHolderState(useHolder(AcademicStructureBloc))
  const {academicContextLoaded, currentAcademicYearId} = useSession()
  const isNew = years.length > 0 && academicContextLoaded && !currentAcademicYearId
  useEffect(() => {
    if (isNew) void service(SessionScopeLoader).reloadAcademicContext()
  }, [isNew])
}

/** To the terms, one of which is the present one, and from the present year into the next. */
function WaysOn() {
  const {t} = useTexts()
  const {years} = useHolderState(useHolder(AcademicStructureBloc))
  const current = years.find(({is_current}) => is_current)
  return (
    <View style={{gap: space.small, paddingBottom: space.medium}}>
      <NavigationTile
        icon={calendarDotsIcon}
        title={t('All Terms')}
        onPress={() => service(Router).push('/supervisor/academic-config/terms')}
      />
      {current ? (
        <NavigationTile
          icon={arrowsClockwiseIcon}
          title={t('Academic Year Rollover')}
          onPress={() => service(Router).push('/supervisor/academic-config/rollover', current)}
        />
      ) : null}
    </View>
  )
}
