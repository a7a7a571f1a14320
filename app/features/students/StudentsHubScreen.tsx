import {useState} from 'react'
import {View} from 'react-native'
import {EmbeddedPaneMarker} from '#/components/embeddedPane'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {contentWidth, usePageInset} from '#/components/screenSize'
import {StudentsListScreen} from '#/features/students/StudentsListScreen'
import {ParentsTabView} from '#/features/users/ParentsTabView'
import {studentIcon} from '#/icons/studentIcon'
import {usersFourIcon} from '#/icons/usersFourIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** The students, and beside them their parents. */
export function StudentsHubScreen() {
  const {t} = useTexts()
  const inset = usePageInset()
  const [tab, setTab] = useState<'students' | 'parents'>('students')
  return (
    <Screen title={t('Students')}>
      <View
        style={{
          alignSelf: 'center',
          width: '100%',
          maxWidth: contentWidth + 2 * inset,
          paddingHorizontal: inset,
          paddingTop: 12,
        }}
      >
        <SegmentedChoice
          options={[
            {value: 'students', label: t('Students'), icon: studentIcon},
            {value: 'parents', label: t('Parents'), icon: usersFourIcon},
          ]}
          value={tab}
          onChange={setTab}
        />
      </View>
      <EmbeddedPaneMarker value={true}>
        {tab === 'students' ? <StudentsListScreen extra={undefined} /> : <ParentsTabView />}
      </EmbeddedPaneMarker>
    </Screen>
  )
}
