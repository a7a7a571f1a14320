import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {phoneCallIcon} from '#/icons/phoneCallIcon'
import {phoneIcon} from '#/icons/phoneIcon'
import {sirenIcon} from '#/icons/sirenIcon'
import {userIcon} from '#/icons/userIcon'
import {openLink} from '#/platform/links/openLink'
import type {BusTripStudentContact} from '#/school/transport/records'
import {toAsciiDigits} from '#/session/phone'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

interface TripContacts {
  studentName: string
  contacts: readonly BusTripStudentContact[]
}

/** The phone numbers for a student. */
export const showTripContactsSheet = (page: PageScope, contacts: TripContacts): Promise<unknown> =>
  openSheet(page, () => <TripContactsSheet {...contacts} />)

interface ContactNumber {
  readonly contact: BusTripStudentContact
  readonly number: string
  readonly isSecond: boolean
}

const isEmergency = ({kind}: BusTripStudentContact) => kind === 'EMERGENCY'
/** Parents first, and of them the one who wants to be called. */
const rank = (contact: BusTripStudentContact) =>
  isEmergency(contact) ? (contact.priority ?? 2 ** 30) + 2 : contact.is_primary ? 0 : 1

export const contactNumbersOf = (contacts: readonly BusTripStudentContact[]): readonly ContactNumber[] =>
  [...contacts]
    .sort((one, other) => rank(one) - rank(other))
    .flatMap(contact =>
      [contact.phone, contact.phone_secondary].flatMap((number, index) =>
        number?.trim() ? [{contact, number: number.trim(), isSecond: index === 1}] : [],
      ),
    )

function TripContactsSheet({studentName, contacts}: TripContacts) {
  const {t} = useTexts()
  const colors = useColors()
  const numbers = contactNumbersOf(contacts)
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <View style={beside.small}>
        <Icon icon={phoneIcon} color={colors.asText(colors.brand)} />
        <Text role="heading" variant="title" grow>
          {`${t('Contact numbers')} · ${studentName}`}
        </Text>
      </View>
      {numbers.length === 0 ? <EmptyListView icon={phoneIcon} message={t('No contact numbers')} /> : null}
      <SheetScroll contentContainerStyle={stacked.small}>
        {numbers.map(entry => (
          <NumberRow key={`${entry.contact.name} ${entry.number} ${entry.isSecond}`} entry={entry} />
        ))}
      </SheetScroll>
    </View>
  )
}

function NumberRow({entry: {contact, number, isSecond}}: {entry: ContactNumber}) {
  const {t, word} = useTexts()
  const colors = useColors()
  const who = isSecond
    ? t('Secondary number')
    : contact.relationship?.trim() && word(contact.relationship.trim())
  return (
    <Pressable
      onPress={() => call(number)}
      style={{
        minHeight: 64,
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        padding: space.medium,
        borderRadius: corners.large,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <IconTile
        icon={isEmergency(contact) ? sirenIcon : userIcon}
        color={isEmergency(contact) ? colors.error : colors.brand}
      />
      <View style={{flex: 1}}>
        <View style={wrapped.small}>
          <Text weight="bold">{contact.name}</Text>
          {contact.is_primary && !isSecond ? <StatusChip label={t('Primary')} color={colors.brand} /> : null}
        </View>
        <Text tone="muted">{[who, isolatedText(number)].filter(Boolean).join(' · ')}</Text>
      </View>
      <Icon icon={phoneCallIcon} size={28} look="fill" color={colors.asText(colors.success)} />
    </Pressable>
  )
}

/** Digits of every kind, and the signs that a dial pad has. */
export const dialAddress = (number: string): string =>
  `tel:${toAsciiDigits(number)
    .replace(/[^\d+*#]/g, '')
    .replaceAll('#', '%23')}`

async function call(number: string) {
  try {
    await openLink(dialAddress(number))
  } catch {
    showAppSnackbar(translate('Could not start the call'), 'error')
  }
}
