import {useContext} from 'react'
import {View} from 'react-native'
import {DoorTile} from '#/components/DoorTile'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TileGrid, TileWidth} from '#/components/TileGrid'
import {StudentExtrasCubit} from '#/features/students/StudentExtrasCubit'
import {type StudentDoor, studentDoors} from '#/features/students/studentDoors'
import type {StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {hasPermission, schoolManagementOn} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The buttons for a student's pages, three in a row or six, each with the number of its records. */
export function StudentDoorGrid({student}: {student: StudentSummary}) {
  const {t} = useTexts()
  const {id, user_id} = student
  const session = useSession()
  const students = useHolder(StudentsBloc)
  const extras = useHolder(StudentExtrasCubit)
  const {parentLinks, emergencyContacts} = useHolderState(students)
  const {behaviorPosts, challenges} = useHolderState(extras)
  const mayEdit = hasPermission(session, 'STUDENT_UPDATE')
  const manages = schoolManagementOn(session)
  useLoad(() => mayEdit && students.loadEmergencyContacts(id), [mayEdit, id])
  useLoad(() => mayEdit && students.loadStudentParentLinks(user_id), [mayEdit, user_id])
  useLoad(() => extras.countBehaviorPosts(user_id), [user_id])
  useLoad(() => manages && extras.countChallenges(user_id), [manages, user_id])
  // The numbers may have changed on those pages.
  useReturn(() => {
    void extras.reload('behaviorPosts')
    void extras.reload('challenges')
  })
  const hasParents = useHolderState(students, () => students.has('parentLinks'))
  const hasContacts = useHolderState(students, () => students.has('emergencyContacts'))
  const counts = {
    parents: hasParents ? parentLinks.length : undefined,
    contacts: hasContacts ? emergencyContacts.length : undefined,
    behaviorPosts,
    challenges,
  }
  const doors = studentDoors(session)
  const labels = doors.map(([, label]) => t(label))
  return (
    <TileGrid columnsOf={width => (width >= 600 ? 6 : 3)}>
      {doors.map(door => (
        <ProfileHubTile
          key={door[1]}
          door={door}
          labels={labels}
          student={student}
          count={door[5]?.(student, counts)}
        />
      ))}
    </TileGrid>
  )
}

interface ProfileHubTileProps {
  door: StudentDoor
  /** The labels of all doors. */
  labels: readonly string[]
  student: StudentSummary
  count: number | undefined
}

function ProfileHubTile({door: [, label, icon, color, open], labels, student, count}: ProfileHubTileProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <DoorTile
      icon={icon}
      color={colors[color]}
      name={t(label)}
      names={labels}
      width={useContext(TileWidth)}
      onPress={() => open(student)}
      style={{flexGrow: 1}}
    >
      {count === undefined ? null : <Count>{count}</Count>}
    </DoorTile>
  )
}

function Count({children}: {children: number}) {
  const colors = useColors()
  // A larger number would hide its icon.
  const textScale = useTextScale()
  return (
    <View
      style={{
        position: 'absolute',
        top: 8,
        end: 8,
        minWidth: 22,
        height: 22,
        alignItems: 'center',
        justifyContent: 'center',
        paddingHorizontal: space.tight,
        borderRadius: corners.round,
        backgroundColor: colors.asFill(colors.brand),
      }}
    >
      <Text size={(12 * Math.min(textScale, 1.2)) / textScale} weight="bold" tone="onFill">
        {children}
      </Text>
    </View>
  )
}
