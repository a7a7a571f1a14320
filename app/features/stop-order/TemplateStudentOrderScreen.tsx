import {useRef} from 'react'
import {type ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {PanelHeight} from '#/components/map/PanelHeight'
import {panelColumn, ResizableBottomPanel} from '#/components/map/ResizableBottomPanel'
import {PageFoot} from '#/components/PageFoot'
import {ReorderableList} from '#/components/ReorderableList'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {StatusChip} from '#/components/StatusChip'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {type FormFrame, useHeldForm} from '#/components/useForm'
import {chooseAutoOrderEnds} from '#/features/stop-order/chooseAutoOrderEnds'
import {fitOrderCamera, type StopOnMap, StopOrderMap} from '#/features/stop-order/StopOrderMap'
import {StopOrderRow, stopRowHeight} from '#/features/stop-order/StopOrderRow'
import {TemplateStudentOrderCubit} from '#/features/stop-order/TemplateStudentOrderCubit'
import {arrowCounterClockwiseIcon} from '#/icons/arrowCounterClockwiseIcon'
import {busIcon} from '#/icons/busIcon'
import {checkIcon} from '#/icons/checkIcon'
import {magicWandIcon} from '#/icons/magicWandIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {DragScrollView} from '#/platform/drag-area'
import type {MapControl} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'
import {steadyBar} from '#/platform/scroll-bar'
import {directionLook} from '#/school/transport/directionLook'
import {personFullName, pointForDirection, type TripTemplateRecord} from '#/school/transport/records'
import {useLeavePage} from '#/session/useLeavePage'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, useOwnHolder, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The order of a trip's stops, set by hand or automatically. */
export function TemplateStudentOrderScreen({extra: template}: ScreenProps<TripTemplateRecord>) {
  const {t} = useTexts()
  const order = useHolder(TemplateStudentOrderCubit)
  const {status, error, reload} = useLoads(order, 'students')
  const isThere = useHolderState(order, () => order.has('students'))
  useLoad(() => order.loadStudents(template.id))
  const content = () => {
    if (isThere) return <StopOrder template={template} />
    if (status === 'failure') return <ErrorView error={error} onRetry={reload} />
    return (
      <View style={{flex: 1, justifyContent: 'center'}}>
        <Spinner size={32} />
      </View>
    )
  }
  return (
    <Screen title={`${t('Order students')} — ${template.name}`} subtitle={t(directionLook(template).label)}>
      {content()}
    </Screen>
  )
}

/** At this part of the page's height, the panel shows some of its rows. */
const readable = 0.38

function StopOrder({template}: {template: TripTemplateRecord}) {
  const colors = useColors()
  const order = useHolder(TemplateStudentOrderCubit)
  const {students, selectedId, dirty} = useHolderState(order)
  const form = useHeldForm(['stop-order', template.id], dirty)
  const height = useOwnHolder(() => new PanelHeight(0.45))
  const map = useRef<MapControl>(undefined)
  const mapHeight = useRef(0)
  const list = useRef<ScrollView>(null)
  const stops = students.map(
    (student, index): StopOnMap => ({
      id: student.id,
      name: personFullName(student.student),
      number: index + 1,
      point: pointForDirection(student, template.direction),
      color: colors.asFill(student.id === selectedId ? colors.amber : colors.brand),
    }),
  )
  const showAll = () => fitOrderCamera(map.current, stops, mapHeight.current * height.state.share)
  const revealStudentRow = (id: string) => {
    order.selectStudent(id)
    // Pulled down, the panel would hide the row.
    height.change(Math.max(readable, height.state.share))
    const index = stops.findIndex(stop => stop.id === id)
    list.current?.scrollTo({y: index * stopRowHeight, animated: true})
  }
  return (
    <View style={{flex: 1}}>
      <View
        onLayout={({nativeEvent}) => {
          mapHeight.current = nativeEvent.layout.height
        }}
        style={{flex: 1, overflow: 'hidden'}}
      >
        <StopOrderMap
          stops={stops}
          onLoad={control => {
            map.current = control
            showAll()
          }}
          onSelect={revealStudentRow}
        />
        {stops.some(({point}) => point) ? null : <NoLocation />}
        <AutoOrderButton
          template={template}
          isDisabled={stops.filter(({point}) => point).length < 2}
          onOrdered={showAll}
        />
        <ResizableBottomPanel height={height} lowest={0.18} highest={0.88} header={<OrderHint />}>
          <DragScrollView
            ref={list}
            style={steadyBar}
            tabIndex={-1}
            contentContainerStyle={{...panelColumn, padding: space.medium, paddingBottom: space.larger}}
          >
            <StopList stops={stops} onLocate={point => map.current?.moveTo(point, 16)} />
          </DragScrollView>
        </ResizableBottomPanel>
      </View>
      <SaveOrder templateId={template.id} form={form} />
    </View>
  )
}

/** Says why the map shows no stops, and why there is no automatic order. */
function NoLocation() {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View
      style={{
        position: 'absolute',
        top: 20,
        start: 12,
        borderRadius: corners.larger,
        backgroundColor: colors.surface,
      }}
    >
      <StatusChip icon={mapPinIcon} label={t('No location')} color={colors.error} isLarge />
    </View>
  )
}

interface AutoOrderButtonProps {
  template: TripTemplateRecord
  isDisabled: boolean
  onOrdered: () => void
}

function AutoOrderButton({template: {id, direction}, isDisabled, onOrdered}: AutoOrderButtonProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const order = useHolder(TemplateStudentOrderCubit)
  const autoOrderStops = async () => {
    const school = await order.fetchSchoolPoint()
    if (!school) {
      showAppSnackbar(t("Set the school's location first in the school settings"), 'warning')
      return
    }
    const ends = await chooseAutoOrderEnds(page, direction, school)
    if (ends && order.applyAutoOrder(direction, ends)) onOrdered()
  }
  return (
    <View
      style={{
        position: 'absolute',
        top: 12,
        end: 12,
        borderRadius: corners.larger,
        backgroundColor: colors.surface,
      }}
    >
      <Button
        icon={magicWandIcon}
        label={t('Auto order')}
        isDisabled={isDisabled}
        onPress={() => saveOnce('auto-order', id, autoOrderStops)}
      />
    </View>
  )
}

/** The button for the automatic order, or the one that takes it back. */
function OrderHint() {
  const {t} = useTexts()
  const order = useHolder(TemplateStudentOrderCubit)
  const {undoSnapshot} = useHolderState(order)
  return (
    <View style={{paddingHorizontal: space.large, paddingBottom: space.small, gap: space.tiny}}>
      <Text weight="bold">
        {t(
          undoSnapshot
            ? 'Students ordered automatically — check the order, then save'
            : 'Drag rows to reorder — map numbers update live',
        )}
      </Text>
      {undoSnapshot ? (
        <Button
          look="tinted"
          icon={arrowCounterClockwiseIcon}
          label={t('Undo')}
          onPress={() => order.undoAutoOrder()}
        />
      ) : null}
    </View>
  )
}

function StopList({stops, onLocate}: {stops: readonly StopOnMap[]; onLocate: (point: MapPoint) => void}) {
  const {t} = useTexts()
  const order = useHolder(TemplateStudentOrderCubit)
  const {selectedId} = useHolderState(order)
  if (stops.length === 0) return <EmptyListView icon={busIcon} message={t('No students on this trip yet')} />
  return (
    <ReorderableList
      items={stops}
      gap={0}
      onMove={(from, to) => order.moveStudent(from, to)}
      row={(stop, handle) => (
        <StopOrderRow
          stop={stop}
          isSelected={stop.id === selectedId}
          handle={handle}
          onPress={() => {
            if (!stop.point) return
            order.selectStudent(stop.id)
            onLocate(stop.point)
          }}
        />
      )}
    />
  )
}

function SaveOrder({templateId, form}: {templateId: string; form: FormFrame}) {
  const {t} = useTexts()
  const order = useHolder(TemplateStudentOrderCubit)
  const {hasChanges, isSaving} = form
  const leave = useLeavePage()
  useAskBeforeLeaving(hasChanges, {isSaving})
  const save = async () => {
    await order.save(templateId)
    showAppSnackbar(t('Order saved'), 'success')
    leave()
  }
  return (
    <PageFoot>
      <Button
        isWide
        height={52}
        icon={checkIcon}
        label={t('Save')}
        isBusy={isSaving}
        isDisabled={!hasChanges}
        onPress={() => void form.save(save)}
      />
    </PageFoot>
  )
}
