import {useState} from 'react'
import {EmbeddedPaneMarker} from '#/components/embeddedPane'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {StudentsListScreen} from '#/features/students/StudentsListScreen'
import {ParentsTabView} from '#/features/users/ParentsTabView'
import {studentIcon} from '#/icons/studentIcon'
import {usersFourIcon} from '#/icons/usersFourIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** The students, and beside them their parents. */
export function StudentsHubScreen() {
  const {t} = useTexts()
  const [tab, setTab] = useState<'students' | 'parents'>('students')
  return (
    <Screen title={t('Students')}>
      <PageHead>
        <SegmentedChoice
          options={[
            {value: 'students', label: t('Students'), icon: studentIcon},
            {value: 'parents', label: t('Parents'), icon: usersFourIcon},
          ]}
          value={tab}
          onChange={setTab}
        />
      </PageHead>
      <EmbeddedPaneMarker value={true}>
        {tab === 'students' ? <StudentsListScreen extra={undefined} /> : <ParentsTabView />}
      </EmbeddedPaneMarker>
    </Screen>
  )
}
