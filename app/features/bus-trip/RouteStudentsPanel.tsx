import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {RouteStudentRow} from '#/features/student-locations/RouteStudentRow'
import {busIcon} from '#/icons/busIcon'
import {listNumbersIcon} from '#/icons/listNumbersIcon'
import {maySetHomes} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {useHolder, useHolderState} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The students of the chosen trip, stop by stop. */
export function RouteStudentsPanel() {
  const {t} = useTexts()
  const trip = useHolder(BusTripCubit)
  const {templates, selectedTemplateId, templateStudents} = useHolderState(trip)
  const {status, error, reload} = useLoads(trip, 'templateStudents')
  const mayOrder = maySetHomes(useSession())
  const template = templates.find(({id}) => id === selectedTemplateId)
  if (!template) return null
  const reorder = async () => {
    await service(Router).push('/supervisor/template-order', template)
    void trip.selectTemplate(template)
  }
  return (
    <View style={stacked.small}>
      <View style={wrapped.small}>
        <Text role="heading" variant="subtitle" weight="bold" grow="wrapping">
          {t('Students on the route')}
        </Text>
        {mayOrder ? (
          <Button look="plain" icon={listNumbersIcon} label={t('Reorder students')} onPress={reorder} />
        ) : null}
      </View>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {status === 'loading' && templateStudents.length === 0 ? <Spinner size={32} /> : null}
      {templateStudents.length === 0 && status === 'success' ? (
        <EmptyStateView icon={busIcon} message={t('No students on this trip — add them from bus edit')} />
      ) : null}
      {templateStudents.map((student, index) => (
        <RouteStudentRow
          key={student.id}
          student={student}
          number={index + 1}
          onHomeChosen={point => trip.setTemplateStudentHome(student.id, point)}
          onReviewed={() => void trip.reload('templateStudents')}
        />
      ))}
    </View>
  )
}
