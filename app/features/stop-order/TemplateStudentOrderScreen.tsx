import {useRef} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {PanelHeight} from '#/components/map/PanelHeight'
import {ResizableBottomPanel} from '#/components/map/ResizableBottomPanel'
import {PageFoot} from '#/components/PageFoot'
import {ReorderableList} from '#/components/ReorderableList'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {askAutoOrderEnds} from '#/features/stop-order/askAutoOrderEnds'
import {fitStops, type StopOnMap, StopOrderMap} from '#/features/stop-order/StopOrderMap'
import {StopOrderRow, stopRowHeight} from '#/features/stop-order/StopOrderRow'
import {TemplateStudentOrderCubit} from '#/features/stop-order/TemplateStudentOrderCubit'
import {directionLook} from '#/features/transport/directionLook'
import {personFullName, pointForDirection, type TripTemplateRecord} from '#/features/transport/records'
import {arrowCounterClockwiseIcon} from '#/icons/arrowCounterClockwiseIcon'
import {busIcon} from '#/icons/busIcon'
import {checkIcon} from '#/icons/checkIcon'
import {magicWandIcon} from '#/icons/magicWandIcon'
import type {MapControl} from '#/platform/map/MapControl'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {runSingleFlight} from '#/state/runSingleFlight'
import {useHolder, useHolderState, useLoad, useOwnHolder, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Where a trip's bus stops first, and where next: by hand, or as the program would drive. */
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

function StopOrder({template}: {template: TripTemplateRecord}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const order = useHolder(TemplateStudentOrderCubit)
  const {students, selectedId, undoSnapshot} = useHolderState(order)
  const height = useOwnHolder(() => new PanelHeight(0.45))
  const map = useRef<MapControl>(undefined)
  const mapHeight = useRef(0)
  const list = useRef<ScrollView>(null)
  const stops = students.map((student, index): StopOnMap => {
    const color = student.id === selectedId ? colors.asFill(colors.amber) : colors.asFill(colors.brand)
    return {id: student.id, number: index + 1, point: pointForDirection(student, template.direction), color}
  })
  const showAll = () => fitStops(map.current, stops, mapHeight.current * height.state.share)
  const select = (id: string) => {
    order.selectStudent(id)
    const index = students.findIndex(student => student.id === id)
    list.current?.scrollTo({y: index * stopRowHeight, animated: true})
  }
  const orderThem = () => runSingleFlight('auto-order', template.id, autoOrder)
  const autoOrder = async () => {
    const school = await order.fetchSchoolPoint()
    if (!school) {
      showAppSnackbar(t("Set the school's location first in the school settings"), 'warning')
      return
    }
    const ends = await askAutoOrderEnds(page, template.direction, school)
    if (ends && order.applyAutoOrder(template.direction, ends)) showAll()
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
          onSelect={select}
        />
        <View
          style={{position: 'absolute', top: 12, end: 12, borderRadius: 20, backgroundColor: colors.surface}}
        >
          <Button
            icon={magicWandIcon}
            label={t('Auto order')}
            isDisabled={stops.filter(({point}) => point).length < 2}
            onPress={() => saveOnce('auto-order-flow', template.id, orderThem)}
          />
        </View>
        <ResizableBottomPanel
          height={height}
          lowest={0.18}
          highest={0.88}
          header={
            <View style={{paddingHorizontal: 16, paddingBottom: 8, gap: 4}}>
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
          }
        >
          <ScrollView ref={list} contentContainerStyle={{padding: 12, paddingBottom: 24}}>
            {students.length === 0 ? (
              <EmptyListView icon={busIcon} message={t('No students on this trip yet')} />
            ) : null}
            <ReorderableList
              items={students}
              nameOf={student => personFullName(student.student)}
              gap={0}
              onMove={(from, to) => order.moveStudent(from, to)}
              row={(student, handle) => {
                const stop = stops.find(({id}) => id === student.id)!
                return (
                  <StopOrderRow
                    name={personFullName(student.student)}
                    stop={stop}
                    isSelected={student.id === selectedId}
                    handle={handle}
                    onPress={() => {
                      if (!stop.point) return
                      order.selectStudent(student.id)
                      map.current?.moveTo(stop.point, 16)
                    }}
                  />
                )
              }}
            />
          </ScrollView>
        </ResizableBottomPanel>
      </View>
      <SaveOrder templateId={template.id} />
    </View>
  )
}

function SaveOrder({templateId}: {templateId: string}) {
  const {t} = useTexts()
  const order = useHolder(TemplateStudentOrderCubit)
  const {dirty, saving} = useHolderState(order)
  const save = async () => {
    await order.save(templateId)
    showAppSnackbar(t('Order saved'), 'success')
    service(Router).pop()
  }
  return (
    <PageFoot>
      <Button
        isWide
        height={52}
        icon={checkIcon}
        label={t('Save')}
        isBusy={saving}
        isDisabled={!dirty}
        onPress={() => saveOnce('stop-order', templateId, save)}
      />
    </PageFoot>
  )
}
