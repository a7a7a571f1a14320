import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {PageHead} from '#/components/PageHead'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {OverviewReport} from '#/features/reports/OverviewReport'
import {SectionReport} from '#/features/reports/SectionReport'
import {TodayReport} from '#/features/reports/TodayReport'
import type {GradeChoice} from '#/school/academic/records'
import {useEffectivePeriod} from '#/school/academic/useEffectivePeriod'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

/** The school's attendance: today, by section, and as a whole. Teachers see their sections. */
export function AttendanceReportScreen() {
  const {t} = useTexts()
  const isTeacher = isCurrentUserTeacher(useSession())
  const [tab, setTab] = useState<'today' | 'section' | 'overview'>('today')
  const shown = isTeacher ? 'section' : tab
  const period = useEffectivePeriod()
  const [grade, setGrade] = useState<GradeChoice>()
  return (
    <Screen
      title={t('report.attendance.title')}
      subtitle={isTeacher ? undefined : t('report.attendance.subtitle')}
      bottom={
        isTeacher ? null : (
          <PageHead style={{paddingTop: 0, paddingBottom: space.small}}>
            <SegmentedChoice
              label={t('report.attendance.title')}
              keepSegmented
              options={[
                {value: 'today', label: t('report.tab.today')},
                {value: 'section', label: t('report.tab.section')},
                {value: 'overview', label: t('report.tab.overview')},
              ]}
              value={tab}
              onChange={setTab}
            />
          </PageHead>
        )
      }
    >
      {(['today', 'section', 'overview'] as const).map(name => (
        <Tab key={name} isShown={name === shown}>
          <PageScroll style={{gap: space.medium, flexGrow: 1}}>
            {name === 'today' ? <TodayReport /> : null}
            {name === 'section' ? <SectionReport period={period} grade={grade} /> : null}
            {name === 'overview' ? (
              <OverviewReport period={period} grade={grade} onGradePicked={setGrade} />
            ) : null}
          </PageScroll>
        </Tab>
      ))}
    </Screen>
  )
}

/** Made when it is first opened; keeps its place while another tab is shown. */
function Tab({isShown, children}: {isShown: boolean; children: ReactNode}) {
  const [wasShown, setWasShown] = useState(isShown)
  if (isShown && !wasShown) setWasShown(true)
  if (!wasShown) return null
  return <View style={{flex: 1, display: isShown ? 'flex' : 'none'}}>{children}</View>
}
