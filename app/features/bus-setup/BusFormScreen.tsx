import {useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {HolderView} from '#/components/HolderView'
import {NumberField} from '#/components/NumberField'
import {Screen} from '#/components/Screen'
import {SwitchRow} from '#/components/SwitchRow'
import {TextField} from '#/components/TextField'
import {useFieldErrors} from '#/components/useFieldErrors'
import {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import type {BusRecord} from '#/school/transport/records'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** A new bus, or the one with this id. */
export function BusFormScreen({extra: id}: ScreenProps<string | undefined>) {
  return id ? <PresentBus id={id} /> : <BusForm bus={undefined} />
}

function PresentBus({id}: {id: string}) {
  const {t} = useTexts()
  const detail = useHolder(BusDetailCubit)
  const {bus} = useHolderState(detail)
  useLoad(() => detail.loadBus(id), [id])
  if (bus) return <BusForm bus={bus} />
  return (
    <Screen title={t('Edit bus')}>
      <HolderView holder={detail} parts={['bus']}>
        {() => null}
      </HolderView>
    </Screen>
  )
}

const newBus = {name: '', plate_number: '', capacity: null, description: '', auto_notify_enabled: true}

function BusForm({bus}: {bus: BusRecord | undefined}) {
  const {t} = useTexts()
  const detail = useHolder(BusDetailCubit)
  const leave = useLeavePage()
  /** As it was when the page was opened: somebody else may change it meanwhile. */
  const [opened] = useState(bus ?? newBus)
  const [name, setName] = useState(opened.name)
  const [plate, setPlate] = useState(opened.plate_number ?? '')
  const [capacity, setCapacity] = useState(opened.capacity === null ? '' : String(opened.capacity))
  const [description, setDescription] = useState(opened.description ?? '')
  const [notifies, setNotifies] = useState(opened.auto_notify_enabled)
  const isPerBusMode = useSession().busNotifyMode === 'PER_BUS'
  const {errors, submit} = useFieldErrors('name', 'plate_number', 'capacity', 'description')

  const seats = parseDecimalInput(capacity) ?? null
  const fields = {
    name,
    plate_number: plate,
    capacity: seats,
    description,
    ...(isPerBusMode && {auto_notify_enabled: notifies}),
  }
  const changes = changedFields(opened, fields)
  const save = async () => {
    const problems = {
      name: name.trim() ? undefined : t('Enter a bus name'),
      capacity: seats !== null && seats < 1 ? t('Capacity must be a whole number') : undefined,
    }
    let createdId: string | undefined
    const isSaved = await submit(problems, async () => {
      if (bus) return changes && detail.updateBus({id: bus.id, ...changes})
      // What is not said of a new bus, the school decides.
      const notice = isPerBusMode && {auto_notify_enabled: notifies}
      createdId = (await detail.createBus({...changes, ...notice, name: name.trim()})).id
    })
    if (!isSaved) return
    showAppSnackbar(t('Bus saved'), 'success')
    const id = createdId
    // A new bus needs trips next.
    leave(id ? () => service(Router).replace('/supervisor/bus-trips', id) : undefined)
  }
  return (
    <FormScreen
      title={t(bus ? 'Edit bus' : 'New bus')}
      flight={['bus-save', bus?.id]}
      hasChanges={changes !== undefined}
      onSave={save}
    >
      <TextField
        label={t('Bus name')}
        isRequired
        hint={t('e.g. Bus A')}
        value={name}
        onChange={setName}
        error={errors.name}
        autoFocus={!bus}
      />
      <TextField label={t('Plate number')} value={plate} onChange={setPlate} error={errors.plate_number} />
      {isPerBusMode ? (
        <SwitchRow title={t('Auto-notify before arrival')} value={notifies} onChange={setNotifies} />
      ) : null}
      <NumberField
        label={t('Capacity')}
        value={capacity}
        onChange={setCapacity}
        max={200}
        error={errors.capacity}
      />
      <TextField
        label={t('Description (optional)')}
        lines={3}
        value={description}
        onChange={setDescription}
        error={errors.description}
      />
    </FormScreen>
  )
}
