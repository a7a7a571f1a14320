import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {useToday} from '#/components/format/useNow'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {SelectionField} from '#/components/SelectionField'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import {ClassRoster} from '#/features/attendance/ClassRoster'
import {DayButton} from '#/features/attendance/DayButton'
import {KeptClasses} from '#/features/attendance/KeptClasses'
import {SubmitBar} from '#/features/attendance/SubmitBar'
import {type MarkedClass, useMarkedClass} from '#/features/attendance/useMarkedClass'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState} from '#/state/useHolder'

/** Takes the attendance of one section for one day. */
export function MarkAttendanceScreen() {
  const {t} = useTexts()
  const mayRecord = hasPermission(useSession(), 'ATTENDANCE_RECORD')
  const isSaving = useHolderState(useHolder(AttendanceBloc), ({saving}) => saving)
  const marked = useMarkedClass()
  useLoadingOverlay(isSaving)
  return (
    <Screen title={t('Mark Attendance')}>
      <PageScroll style={{paddingBottom: space.larger, gap: space.medium, flexGrow: 1}}>
        <SectionAndDay marked={marked} />
        <KeptClasses marked={marked} />
        {marked.section ? (
          <ClassRoster marked={marked} mayRecord={mayRecord} />
        ) : (
          <EmptyListView
            icon={chalkboardTeacherIcon}
            message={t('Choose a class section to see its students')}
            actionLabel={t('Select section')}
            onAction={() => void marked.pickSection()}
          />
        )}
      </PageScroll>
      {marked.section && mayRecord ? (
        <SubmitBar
          statuses={marked.statuses}
          isSaving={isSaving}
          isSent={marked.isSent}
          isDisabled={!marked.isReady}
          onSubmit={marked.submit}
        />
      ) : null}
    </Screen>
  )
}

function SectionAndDay({marked: {section, date, pickSection, pickDay}}: {marked: MarkedClass}) {
  const {t} = useTexts()
  return (
    <View style={[columns.medium, {flexWrap: 'wrap'}]}>
      {/* Without a section, the page asks for it below. */}
      {section ? (
        <View style={{flexGrow: 3, flexShrink: 1, flexBasis: 200}}>
          <SelectionField
            icon={chalkboardTeacherIcon}
            hint={t('Select section')}
            value={gradeSectionLabel(section)}
            onPress={() => void pickSection()}
          />
        </View>
      ) : null}
      <View style={{flexGrow: 2, minWidth: 130}}>
        <DayButton value={date} today={useToday()} onPick={pickDay} />
      </View>
    </View>
  )
}
