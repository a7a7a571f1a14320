import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {parseMinutesOfDay} from '#/components/format/parseMinutesOfDay'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {showAppTimePicker} from '#/components/showAppTimePicker'
import {TextField} from '#/components/TextField'
import {useFieldErrors} from '#/components/useFieldErrors'
import {useForm} from '#/components/useForm'
import {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import {arrowsLeftRightIcon} from '#/icons/arrowsLeftRightIcon'
import {clockIcon} from '#/icons/clockIcon'
import {houseIcon} from '#/icons/houseIcon'
import {sunIcon} from '#/icons/sunIcon'
import {directionLook} from '#/school/transport/directionLook'
import {startTimeOf, type TripTemplateRecord} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'

/** Adds a trip to a bus, or changes the name and the time of the given one. */
export const openTripTemplateForm = (
  page: PageScope,
  busId: string,
  template?: TripTemplateRecord,
): Promise<unknown> =>
  openSheet(page, close => <TripTemplateForm busId={busId} template={template} onClose={close} />)

interface TripTemplateFormProps {
  busId: string
  template: TripTemplateRecord | undefined
  onClose: () => void
}

type TripTemplateKind = 'go' | 'return' | 'roundTrip'

/** When most buses start in the morning, in minutes since midnight. */
const usualStart = 7 * 60

function TripTemplateForm({busId, template, onClose}: TripTemplateFormProps) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(BusDetailCubit)
  const {bus} = useHolderState(detail)
  const opened = {
    name: template?.name ?? '',
    minutes: parseMinutesOfDay(template?.scheduled_start_time ?? ''),
    kind: 'go' as TripTemplateKind,
  }
  const form = useForm(['trip-template', template?.id ?? busId], opened, {
    isNew: !template,
    shown: bus?.trip_templates,
    list: () => detail.listTemplates(busId),
    describe: trip => [trip.name, t(directionLook(trip).label), startTimeOf(trip)],
  })
  const {minutes, kind, ...fields} = form.fields
  const {errors, submit} = useFieldErrors({name: fields.name, scheduled_start_time: minutes})
  const save = async () => {
    const name = fields.name.trim()
    const time = minutes !== undefined && {scheduled_start_time: `${formatMinutesOfDay(minutes)}:00`}
    const problems = {name: name ? undefined : t('Please enter {field}', {field: t('Trip name')})}
    const isSaved = await submit(problems, async () => {
      if (template) {
        const changes = changedFields(template, {...fields, ...time})
        return changes && detail.updateTemplate({id: template.id, ...changes})
      }
      const direction = kind === 'return' ? 'RETURN_FROM_SCHOOL' : 'GO_TO_SCHOOL'
      const made = await form.add(() =>
        detail.createTemplate({...fields, name, ...time, direction, bus_id: busId}),
      )
      // When the ride home fails, which is told, the ride to school stays, and the other can be added later.
      if (kind === 'roundTrip' && !made.paired_template_id) await detail.createPairFor(made).catch(() => {})
    })
    if (isSaved) onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(template ? 'Edit' : 'Add trip template')}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        label={t('Trip name')}
        isRequired
        value={fields.name}
        onChange={name => form.change({name})}
        error={errors.name}
        autoFocus={!template}
      />
      {template ? null : (
        <SegmentedChoice
          label={t('transport.direction')}
          value={kind}
          onChange={kind => form.change({kind})}
          options={[
            {value: 'go', label: t('Morning pickup'), icon: sunIcon},
            {value: 'return', label: t('Return trip'), icon: houseIcon},
            {value: 'roundTrip', label: t('Go & return'), icon: arrowsLeftRightIcon},
          ]}
        />
      )}
      <SelectionField
        icon={clockIcon}
        label={t('Scheduled time (optional)')}
        hint="--:--"
        value={minutes === undefined ? undefined : formatMinutesOfDay(minutes)}
        error={errors.scheduled_start_time}
        onPress={async () => {
          const picked = await showAppTimePicker(page, minutes ?? usualStart)
          if (picked !== undefined) form.change({minutes: picked})
        }}
      />
    </FormSheet>
  )
}
