import {View} from 'react-native'
import {formatIsoDate, parseSchoolTime} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {InfoRow} from '#/components/InfoRow'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {SectionHeader} from '#/components/SectionHeader'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {ParentLinkChips} from '#/features/students/ParentLinkChips'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {phoneIcon} from '#/icons/phoneIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {UserAvatar} from '#/school/files/UserAvatar'
import {type ParentLink, parentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {normalizePhoneNumber} from '#/session/phone'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** One parent of a student, with phone, e-mail and account. */
export function ParentDetailScreen({extra}: ScreenProps<ParentLink>) {
  const {t, word} = useTexts()
  const students = useHolder(StudentsBloc)
  const link = useHolderState(students, state => state.parentLinks.find(({id}) => id === extra.id)) ?? extra
  useLoad(() => students.loadStudentParentLinks(extra.student_user_id))
  const {parent} = link
  const phone = normalizePhoneNumber(parent.auth?.phone ?? '')
  const email = parent.auth?.email
  const linkedAt = parseSchoolTime(link.created_at)
  return (
    <Screen title={t('parent.detail.title')} subtitle={parentDisplayName(link)}>
      <PageScroll style={stacked.large}>
        <Portrait link={link} />
        {phone || email ? (
          <SectionHeader title={t('Contact Information')}>
            <InfoRow
              icon={phoneIcon}
              label={t('Phone')}
              value={phone && isolatedText(phone)}
              isVerified={parent.auth?.is_phone_verified}
            />
            <InfoRow
              icon={envelopeSimpleIcon}
              label={t('Email')}
              value={email && isolatedText(email)}
              isVerified={parent.auth?.is_email_verified}
            />
          </SectionHeader>
        ) : null}
        <SectionHeader title={t('Account Details')}>
          <InfoRow icon={userCheckIcon} label={t('Status')} value={word(parent.status)} />
          <InfoRow
            icon={calendarCheckIcon}
            label={t('parent.detail.linkedOn')}
            value={linkedAt && formatIsoDate(linkedAt)}
          />
        </SectionHeader>
      </PageScroll>
    </Screen>
  )
}

function Portrait({link}: {link: ParentLink}) {
  const name = parentDisplayName(link)
  return (
    <SurfaceCard>
      <View style={{alignItems: 'center', gap: space.small}}>
        <UserAvatar fileId={link.parent.avatar_file_id} name={name} radius={44} />
        <Text role="heading" variant="title" align="center">
          {name}
        </Text>
        <ParentLinkChips isCentered link={link} isDeactivated={!!link.parent.auth?.deactivated_at} />
      </View>
    </SurfaceCard>
  )
}
