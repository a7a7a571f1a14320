import {View} from 'react-native'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {openEmergencyContactForm} from '#/features/students/openEmergencyContactForm'
import {phoneIcon} from '#/icons/phoneIcon'
import {relationshipLabel} from '#/school/students/parentRelationship'
import type {EmergencyContactRecord, StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

interface EmergencyContactCardProps {
  contact: EmergencyContactRecord
  student: StudentSummary
  mayChange: boolean
}

/** One person to call; the ring's colour tells the first and the second. */
export function EmergencyContactCard({contact, student, mayChange}: EmergencyContactCardProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const students = useHolder(StudentsBloc)
  const {id, name, phone, phone_secondary, priority} = contact
  const color = [colors.indigo, colors.amber, colors.brand][priority] ?? colors.indigo
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: name,
      message: t('Are you sure you want to delete this emergency contact?'),
    })
    if (isSure) await saveOnce('emergency-contact-delete', id, () => students.deleteEmergencyContact(id))
  }
  return (
    <SurfaceCard
      padding={space.large}
      trailing={
        <EditDeleteMenu
          onEdit={mayChange && (() => openEmergencyContactForm(page, student, contact))}
          onDelete={mayChange && remove}
        />
      }
    >
      <View style={stacked.medium}>
        <View style={beside.medium}>
          <View
            style={{padding: space.hair, borderWidth: 2, borderRadius: corners.round, borderColor: color}}
          >
            <InitialsAvatar name={name} radius={24} />
          </View>
          <View style={{flex: 1, gap: space.tiny}}>
            <Text weight="medium">{name}</Text>
            <StatusChip isDense color={color} label={relationshipLabel(contact.relationship, texts) ?? '—'} />
          </View>
        </View>
        <View
          style={{
            flexDirection: 'row',
            flexWrap: 'wrap',
            columnGap: space.large,
            rowGap: space.tiny,
            paddingVertical: space.small,
            paddingHorizontal: space.medium,
            borderRadius: corners.medium,
            backgroundColor: colors.mutedSurface,
          }}
        >
          <PhoneNumber phone={phone} isFirst />
          {phone_secondary ? <PhoneNumber phone={phone_secondary} /> : null}
        </View>
      </View>
    </SurfaceCard>
  )
}

function PhoneNumber({phone, isFirst = false}: {phone: string; isFirst?: boolean}) {
  const colors = useColors()
  return (
    <View style={beside.small}>
      <Icon icon={phoneIcon} size={18} color={colors.asText(isFirst ? colors.brand : colors.mutedText)} />
      <Text selectable variant={isFirst ? 'body' : 'label'} weight="regular">
        {isolatedText(phone)}
      </Text>
    </View>
  )
}
