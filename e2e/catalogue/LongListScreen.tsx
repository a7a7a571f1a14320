import {View} from 'react-native'
import {HolderList} from '#/components/HolderList'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {useColors} from '#/shell/theme/useColors'
import {LoadingHolder} from '#/state/LoadingHolder'
import {useHolder, useLoad} from '#/state/useHolder'

interface Student {
  readonly id: string
  readonly name: string
}

const everyone: readonly Student[] = Array.from({length: 5000}, (_, index) => ({
  id: `${index}`,
  name: `ليلى الأحمد ${index + 1}`,
}))

class EveryStudent extends LoadingHolder<{students: readonly Student[]}> {
  constructor() {
    super({students: []})
  }

  loadStudents() {
    return this.load('students', async () => everyone)
  }
}

export function LongListScreen() {
  const holder = useHolder(EveryStudent)
  useLoad(() => holder.loadStudents())
  return (
    <Screen title="5000">
      <HolderList
        holder={holder}
        part="students"
        empty="No sections"
        row={student => <StudentRow student={student} />}
      />
    </Screen>
  )
}

function StudentRow({student}: {student: Student}) {
  const colors = useColors()
  return (
    <SurfaceCard
      padding={12}
      onPress={() => {}}
      trailing={<MoreOptionsButton items={[{icon: pencilSimpleIcon, label: 'تعديل', onPress: () => {}}]} />}
    >
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <InitialsAvatar name={student.name} radius={22} />
        <View style={{flex: 1}}>
          <Text weight="medium" numberOfLines={1}>
            {student.name}
          </Text>
          <Text variant="caption" tone="muted" numberOfLines={1}>
            الصف الخامس · الشعبة أ
          </Text>
        </View>
        <StatusChip label="حضور" color={colors.success} />
      </View>
    </SurfaceCard>
  )
}
