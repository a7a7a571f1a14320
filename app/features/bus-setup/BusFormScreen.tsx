import {changedFields} from '#/components/changedFields'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {isolatedText} from '#/components/format/isolatedText'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {HolderView} from '#/components/HolderView'
import {NumberField} from '#/components/NumberField'
import {Screen} from '#/components/Screen'
import {SwitchRow} from '#/components/SwitchRow'
import {TextField} from '#/components/TextField'
import {useFieldErrors} from '#/components/useFieldErrors'
import {useForm} from '#/components/useForm'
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
  const known = bus ?? newBus
  const opened = {
    name: known.name,
    plate_number: known.plate_number ?? '',
    capacity: String(known.capacity ?? ''),
    description: known.description ?? '',
    auto_notify_enabled: known.auto_notify_enabled,
  }
  const form = useForm(['bus-save', bus?.id], opened, {
    isNew: !bus,
    list: () => detail.listNewestBuses(),
    describe: ({name, plate_number}) => [name, plate_number && isolatedText(plate_number)],
  })
  const {name, plate_number, capacity, description, auto_notify_enabled} = form.fields
  const isPerBusMode = useSession().busNotifyMode === 'PER_BUS'
  const {errors, submit} = useFieldErrors({name, plate_number, capacity, description})

  const seats = parseDecimalInput(capacity) ?? null
  const changes = changedFields(known, {...form.fields, capacity: seats})
  const save = async () => {
    const problems = {
      name: name.trim() ? undefined : t('Enter a bus name'),
      capacity: seats !== null && seats < 1 ? t('Capacity must be a whole number') : undefined,
    }
    let createdId: string | undefined
    const isSaved = await submit(problems, async () => {
      if (bus) return changes && detail.updateBus({id: bus.id, ...changes})
      // Without `auto_notify_enabled`, a new bus follows the school's setting.
      const notice = isPerBusMode && {auto_notify_enabled}
      createdId = (await form.add(() => detail.createBus({...changes, ...notice, name: name.trim()}))).id
    })
    if (!isSaved) return
    showAppSnackbar(t('Bus saved'), 'success')
    const id = createdId
    // A new bus needs trips next.
    leave(id ? () => service(Router).replace('/supervisor/bus-trips', id) : undefined)
  }
  return (
    <FormScreen form={form} title={t(bus ? 'Edit bus' : 'New bus')} onSave={save}>
      <TextField
        label={t('Bus name')}
        isRequired
        hint={t('e.g. Bus A')}
        value={name}
        onChange={name => form.change({name})}
        error={errors.name}
        autoFocus={!bus}
      />
      <TextField
        label={t('Plate number')}
        value={plate_number}
        onChange={plate_number => form.change({plate_number})}
        error={errors.plate_number}
      />
      {isPerBusMode ? (
        <SwitchRow
          title={t('Auto-notify before arrival')}
          value={auto_notify_enabled}
          onChange={auto_notify_enabled => form.change({auto_notify_enabled})}
        />
      ) : null}
      <NumberField
        label={t('Capacity')}
        value={capacity}
        onChange={capacity => form.change({capacity})}
        error={errors.capacity}
      />
      <TextField
        label={t('Description (optional)')}
        lines={3}
        value={description}
        onChange={description => form.change({description})}
        error={errors.description}
      />
    </FormScreen>
  )
}
