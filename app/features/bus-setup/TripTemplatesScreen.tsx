import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {HolderView} from '#/components/HolderView'
import {Icon} from '#/components/Icon'
import {IconLine} from '#/components/IconLine'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {RowName} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import {NoTripsYet} from '#/features/bus-setup/NoTripsYet'
import {openTripTemplateForm} from '#/features/bus-setup/openTripTemplateForm'
import {PairedTripsNote} from '#/features/bus-setup/PairedTripsNote'
import {arrowsLeftRightIcon} from '#/icons/arrowsLeftRightIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {linkBreakIcon} from '#/icons/linkBreakIcon'
import {listNumbersIcon} from '#/icons/listNumbersIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {plusIcon} from '#/icons/plusIcon'
import {trashIcon} from '#/icons/trashIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {directionLook} from '#/school/transport/directionLook'
import {pairTripTemplates, type TripPairEntry, tripPairName} from '#/school/transport/pairTripTemplates'
import {
  type BusRecord,
  isReturnTrip,
  occupancyText,
  startTimeOf,
  type TripTemplateRecord,
} from '#/school/transport/records'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The daily trips of one bus. */
export function TripTemplatesScreen({extra: busId}: ScreenProps<string>) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(BusDetailCubit)
  const {bus} = useHolderState(detail)
  useLoad(() => detail.loadBus(busId))
  useLoadingOverlay(
    useHolderState(detail, ({saving}) => saving),
    t('Saving'),
  )
  const add = () => openTripTemplateForm(page, busId)
  return (
    <Screen
      title={t('Trip templates')}
      subtitle={bus?.name}
      action={
        bus && bus.trip_templates.length > 0 ? (
          <Button icon={plusIcon} label={t('Add trip template')} onPress={add} />
        ) : null
      }
    >
      <HolderView holder={detail} parts={['bus']}>
        {() => bus && <TripTemplatesSection bus={bus} onAdd={add} />}
      </HolderView>
    </Screen>
  )
}

function TripTemplatesSection({bus, onAdd}: {bus: BusRecord; onAdd: () => void}) {
  const {t} = useTexts()
  const entries = pairTripTemplates(bus.trip_templates)
  if (entries.length === 0) return <NoTripsYet onAdd={onAdd} />
  return (
    <>
      <IconLine text={t('The ride buttons staff see when starting a trip')} />
      {entries.map(entry => (
        <RowName key={entry[0].id} name={tripPairName(entry)}>
          <TripTemplateCard bus={bus} entry={entry} />
        </RowName>
      ))}
    </>
  )
}

/** A trip template, together with its return trip where it has one. */
function TripTemplateCard({bus, entry}: {bus: BusRecord; entry: TripPairEntry}) {
  const {t} = useTexts()
  const [first] = entry
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.small}>
        {entry.length > 1 ? <PairedTripsNote /> : null}
        {entry.map(template => (
          <TripTemplateRow key={template.id} bus={bus} entry={entry} template={template} />
        ))}
        <Button
          look="tinted"
          isWide
          icon={usersThreeIcon}
          label={`${t('Manage students & crew')} · ${occupancyText(first, bus)}`}
          onPress={() =>
            service(Router).push('/supervisor/bus-people', {busId: bus.id, templateId: first.id})
          }
        />
      </View>
    </SurfaceCard>
  )
}

interface TripTemplateRowProps {
  bus: BusRecord
  entry: TripPairEntry
  template: TripTemplateRecord
}

function TripTemplateRow({bus, entry, template}: TripTemplateRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const detail = useHolder(BusDetailCubit)
  const router = service(Router)
  const {id, name, is_active} = template
  const {icon, label} = directionLook(template)
  const isPair = entry.length > 1
  const unpair = async () => {
    const message = t(
      'Unpair these trips? Each becomes independent; to pair again you create a new counterpart.',
    )
    const question = {title: t('Unpair trips'), message, isDestructive: true}
    if (await showConfirmDialog(page, question)) void detail.unpairTemplate(id)
  }
  const remove = async () => {
    const question = t(
      isPair
        ? 'Delete this template? Both the going and return trips will be removed.'
        : 'Delete this trip template?',
    )
    const isRidden = entry.some(({students_count}) => students_count > 0)
    const message = isRidden ? `${question}\n\n${t('transport.trips.ridersToMove')}` : question
    if (await confirmDeletion(page, {subject: tripPairName(entry), message, confirmLabel: t('Delete')})) {
      void detail.deleteTemplates(entry.map(one => one.id)).catch(() => {})
    }
  }
  return (
    <View style={[beside.medium, {minHeight: 48}]}>
      <Icon icon={icon} size={20} color={colors.asText(is_active ? colors.brand : colors.mutedText)} />
      <View style={{flex: 1}}>
        <Text weight="medium">{name}</Text>
        <Text variant="caption" tone="muted">
          {[t(label), startTimeOf(template)].filter(Boolean).join(' · ')}
        </Text>
      </View>
      <RowName name={name}>
        <MoreOptionsButton
          items={[
            {
              icon: listNumbersIcon,
              label: t('Order students'),
              onPress: () => router.push('/supervisor/template-order', template),
            },
            {
              icon: clockCounterClockwiseIcon,
              label: t('History'),
              onPress: () =>
                router.push('/supervisor/transport-trip/history', {templateId: id, subtitle: name}),
            },
            {
              icon: pencilSimpleIcon,
              label: t('Edit'),
              onPress: () => openTripTemplateForm(page, bus.id, template),
            },
            template.paired_template_id
              ? {icon: linkBreakIcon, label: t('Unpair trips'), onPress: unpair}
              : {
                  icon: arrowsLeftRightIcon,
                  label: t(
                    isReturnTrip(template)
                      ? 'Create the going trip for this trip'
                      : 'Create the return trip for this trip',
                  ),
                  onPress: () => detail.createPairFor(template),
                },
            {
              icon: trashIcon,
              label: t(isPair ? 'Delete both trips' : 'Delete trip template'),
              onPress: remove,
              isDestructive: true,
            },
          ]}
        />
      </RowName>
    </View>
  )
}
