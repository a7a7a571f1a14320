import {useState} from 'react'
import {View} from 'react-native'
import {EmbeddedPaneMarker} from '#/components/embeddedPane'
import {IconButton} from '#/components/IconButton'
import {KeptView} from '#/components/KeptView'
import {BelowTabs, PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {mayImportStudents, openStudentImport} from '#/features/student-import/openStudentImport'
import {ParentsTabView} from '#/features/students/ParentsTabView'
import {StudentsListScreen} from '#/features/students/StudentsListScreen'
import {fileArrowUpIcon} from '#/icons/fileArrowUpIcon'
import {studentIcon} from '#/icons/studentIcon'
import {usersFourIcon} from '#/icons/usersFourIcon'
import {permissionAllowed} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'

/** The students, and beside them their parents. */
export function StudentsHubScreen() {
  const {t} = useTexts()
  const session = useSession()
  const mayInvite = permissionAllowed(session, 'USER_INVITE')
  const [tab, setTab] = useState<'students' | 'parents'>('students')
  return (
    <Screen
      title={t('Students')}
      actions={
        mayImportStudents(session) ? (
          <IconButton
            icon={fileArrowUpIcon}
            label={t('Import students from file')}
            onPress={() => void openStudentImport()}
          />
        ) : null
      }
    >
      {mayInvite ? (
        <PageHead>
          <SegmentedChoice
            label={t('Students')}
            options={[
              {value: 'students', label: t('Students'), icon: studentIcon},
              {value: 'parents', label: t('Parents'), icon: usersFourIcon},
            ]}
            value={tab}
            onChange={setTab}
          />
        </PageHead>
      ) : null}
      <EmbeddedPaneMarker value={true}>
        <BelowTabs value={mayInvite}>
          <View style={{flex: 1}}>
            <KeptView isShown={tab === 'students'}>
              <StudentsListScreen extra={undefined} />
            </KeptView>
            <KeptView isShown={tab === 'parents'}>
              <ParentsTabView />
            </KeptView>
          </View>
        </BelowTabs>
      </EmbeddedPaneMarker>
    </Screen>
  )
}
