import {SelectionField} from '#/components/SelectionField'
import {SurfaceCard} from '#/components/SurfaceCard'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {TextField} from '#/components/TextField'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {buildingsIcon} from '#/icons/buildingsIcon'
import {clockIcon} from '#/icons/clockIcon'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {phoneIcon} from '#/icons/phoneIcon'
import {toAsciiDigits} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {usePage} from '#/state/useHolder'

const timeZones = [
  {id: 'Asia/Damascus', name: 'Damascus (دمشق)'},
  {id: 'Asia/Beirut', name: 'Beirut (بيروت)'},
  {id: 'Asia/Amman', name: 'Amman (عمّان)'},
  {id: 'Asia/Baghdad', name: 'Baghdad (بغداد)'},
  {id: 'Asia/Riyadh', name: 'Riyadh (الرياض)'},
  {id: 'Asia/Dubai', name: 'Dubai (دبي)'},
  {id: 'Asia/Kuwait', name: 'Kuwait (الكويت)'},
  {id: 'Asia/Qatar', name: 'Qatar (قطر)'},
  {id: 'Africa/Cairo', name: 'Cairo (القاهرة)'},
  {id: 'Europe/Istanbul', name: 'Istanbul (إسطنبول)'},
]

export function SchoolContactCard({settings, change, canEdit}: SettingsFormProps) {
  const {t} = useTexts()
  const page = usePage()
  const {timezone} = settings
  // A time zone that is not offered here stays until another is chosen.
  const zones = timeZones.some(({id}) => id === timezone)
    ? timeZones
    : [...timeZones, {id: timezone, name: timezone}]
  const pickTimeZone = async () => {
    const zone = await showIconChoiceSheet(page, {
      title: t('Timezone'),
      icon: clockIcon,
      options: zones,
      chosenId: timezone,
    })
    if (zone) change({timezone: zone.id})
  }
  return (
    <SurfaceCard style={stacked.large}>
      <TextField
        label={t('School Name')}
        icon={buildingsIcon}
        value={settings.name}
        onChange={name => change({name})}
        isDisabled={!canEdit}
      />
      <TextField
        label={t('Email')}
        icon={envelopeSimpleIcon}
        inputMode="email"
        autoCapitalize="none"
        value={settings.email ?? ''}
        onChange={email => change({email})}
        isDisabled={!canEdit}
      />
      <TextField
        label={t('Phone')}
        icon={phoneIcon}
        inputMode="tel"
        value={settings.phone ?? ''}
        onChange={phone => change({phone: toAsciiDigits(phone)})}
        isDisabled={!canEdit}
      />
      <TextField
        label={t('Address')}
        icon={mapPinIcon}
        lines={3}
        value={settings.address ?? ''}
        onChange={address => change({address})}
        isDisabled={!canEdit}
      />
      <SelectionField
        label={t('Timezone')}
        icon={clockIcon}
        value={zones.find(({id}) => id === timezone)!.name}
        onPress={pickTimeZone}
        isDisabled={!canEdit}
      />
    </SurfaceCard>
  )
}
