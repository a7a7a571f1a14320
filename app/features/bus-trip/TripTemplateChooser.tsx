import {View} from 'react-native'
import {EmptyStateView} from '#/components/EmptyStateView'
import {isolatedName} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {RowName} from '#/components/rowName'
import {Text} from '#/components/Text'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {busIcon} from '#/icons/busIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {circleIcon} from '#/icons/circleIcon'
import {receiptIcon} from '#/icons/receiptIcon'
import {directionLook} from '#/school/transport/directionLook'
import {personFullName, startTimeOf, type TripTemplateRecord} from '#/school/transport/records'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** The bus's trips that can be started, or only the one for which the page was opened. */
export function TripTemplateChooser({onlyId}: {onlyId: string | undefined}) {
  const {t} = useTexts()
  const trip = useHolder(BusTripCubit)
  const {templates, selectedTemplateId} = useHolderState(trip)
  const offered = templates.filter(({is_active}) => is_active)
  const only = offered.filter(({id}) => id === onlyId)
  const shown = only.length > 0 ? only : offered
  return (
    <View role="radiogroup" aria-label={t('Choose a trip')} style={stacked.medium}>
      {only.length > 0 ? null : (
        <Text role="heading" variant="title">
          {t('Choose a trip')}
        </Text>
      )}
      {shown.length === 0 ? (
        <EmptyStateView icon={busIcon} message={t('No students on this trip — add them from bus edit')} />
      ) : null}
      {shown.map(template => (
        <TemplateCard
          key={template.id}
          template={template}
          isSelected={template.id === selectedTemplateId}
          onSelect={() => trip.selectTemplate(template)}
        />
      ))}
    </View>
  )
}

interface TemplateCardProps {
  template: TripTemplateRecord
  isSelected: boolean
  onSelect: () => void
}

function TemplateCard({template, isSelected, onSelect}: TemplateCardProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {id, name, staff} = template
  const {icon, color, label} = directionLook(template)
  const crew = listText(
    staff.map(({user}) => isolatedName(personFullName(user))),
    texts,
  )
  const details = [t(label), startTimeOf(template), crew && `${t('Trip crew')}: ${crew}`]
  const accent = colors.asText(colors.brand)
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        paddingEnd: space.tiny,
        borderRadius: corners.large,
        borderWidth: 2,
        borderColor: isSelected ? accent : colors.strongOutline,
        backgroundColor: colors.surface,
      }}
    >
      <Pressable
        role="radio"
        aria-checked={isSelected}
        onPress={onSelect}
        style={[beside.medium, {flex: 1, minHeight: 64, padding: space.medium}]}
      >
        <Icon
          icon={isSelected ? checkCircleIcon : circleIcon}
          look={isSelected ? 'fill' : 'line'}
          size={28}
          color={isSelected ? accent : colors.fieldLine}
        />
        <IconTile icon={icon} color={color} />
        <View style={{flex: 1}}>
          <Text weight="bold">{name}</Text>
          <Text variant="label" weight="regular" tone="muted">
            {details.filter(Boolean).join(' · ')}
          </Text>
        </View>
      </Pressable>
      <RowName name={name}>
        <IconButton
          icon={receiptIcon}
          label={t('History')}
          onPress={() =>
            service(Router).push('/supervisor/transport-trip/history', {templateId: id, subtitle: name})
          }
        />
      </RowName>
    </View>
  )
}
