import {View} from 'react-native'
import {EditDeleteButtons} from '#/components/EditDeleteButtons'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {formatIsoDate, parseSchoolTime} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {InfoRow} from '#/components/InfoRow'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {SectionHeader} from '#/components/SectionHeader'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {HeldRolesSection} from '#/features/roles/HeldRolesSection'
import {UserScopesSection} from '#/features/roles/UserScopesSection'
import {ParentChildrenSection} from '#/features/students/ParentChildrenSection'
import {TeacherAssignmentsCard} from '#/features/teacher-assignments/TeacherAssignmentsCard'
import {StudentOfAccount} from '#/features/users/StudentOfAccount'
import {showUserDeleteDialog} from '#/features/users/showUserDeleteDialog'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {identificationBadgeIcon} from '#/icons/identificationBadgeIcon'
import {phoneIcon} from '#/icons/phoneIcon'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {starIcon} from '#/icons/starIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {userIcon} from '#/icons/userIcon'
import {usersIcon} from '#/icons/usersIcon'
import {UserAvatar} from '#/school/files/UserAvatar'
import {PersonPortrait} from '#/school/users/PersonPortrait'
import {RolesBloc} from '#/school/users/RolesBloc'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {accountStatusLook, roleColor} from '#/school/users/userLook'
import {hasOwnerAccess, hasPermission, permissionCodesIn} from '#/session/permissions'
import {normalizePhoneNumber} from '#/session/phone'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** A person's account with their contact data and their work at the school. */
export function UserDetailScreen({extra}: ScreenProps<SchoolUserRecord>) {
  const {t} = useTexts()
  const people = useHolder(RolesBloc)
  const user = useHolderState(people, state => state.selectedUser) ?? extra
  const session = useSession()
  const mayAssign = hasPermission(session, 'USER_ROLE_ASSIGN')
  const mayGiveRoles = permissionCodesIn(session, ['ROLE_MANAGE', 'USER_ROLE_ASSIGN'])
  useFeedback(people)
  useLoad(() => people.loadUser(extra.id))
  useReturn(() => people.reload('selectedUser'))
  return (
    <Screen title={t('User Detail')} actions={<Actions user={user} />}>
      <PageScroll style={stacked.large}>
        <UserHeaderCard user={user} />
        <UserPersonalInfoCard user={user} />
        <UserContactInfoCard user={user} />
        {user.role === 'STUDENT' ? <StudentOfAccount userId={user.id} /> : null}
        {user.role === 'TEACHER' ? <TeacherAssignmentsCard teacherId={user.id} /> : null}
        {user.role === 'PARENT' ? <ParentChildrenSection parentUserId={user.id} canEdit={false} /> : null}
        {user.role === 'SUPERVISOR' ? <UserScopesSection userId={user.id} canEdit={mayAssign} /> : null}
        {mayGiveRoles ? <HeldRolesSection user={user} /> : null}
        <AccountDetailsCard user={user} />
      </PageScroll>
    </Screen>
  )
}

function Actions({user}: {user: SchoolUserRecord}) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const people = useHolder(RolesBloc)
  const leave = useLeavePage()
  if (user.is_school_owner) return null
  const mayEdit =
    hasPermission(session, 'ROLE_MANAGE') &&
    (user.role !== 'GENERAL_SUPERVISOR' || isGeneralSupervisorSession(session))
  const mayDelete =
    hasPermission(session, 'USER_REMOVE') && (user.role === 'PARENT' || hasOwnerAccess(session))
  const remove = async () => {
    if (!(await showUserDeleteDialog(page, user))) return
    await saveOnce('user-delete', user.id, async () => {
      await people.deleteUser(user.id)
      showAppSnackbar(t('account.removed', {name: staffDisplayName(user)}), 'success')
      leave()
    })
  }
  return (
    <EditDeleteButtons
      editLabel={t('Edit User')}
      onEdit={mayEdit && (() => void service(Router).push('/supervisor/users/edit', user))}
      onDelete={mayDelete && remove}
    />
  )
}

function UserHeaderCard({user}: {user: SchoolUserRecord}) {
  const texts = useTexts()
  const colors = useColors()
  const name = staffDisplayName(user)
  const status = accountStatusLook(user, texts, colors)
  const isDeactivated = !!user.auth?.deactivated_at
  return (
    <SurfaceCard>
      <View style={{alignItems: 'center', gap: space.medium}}>
        <PersonPortrait
          name={name}
          picture={<UserAvatar fileId={user.avatar_file_id} name={name} radius={48} />}
        >
          <StatusChip label={userRoleLabel(user.role, texts)} color={roleColor(user.role, colors)} />
          <StatusChip label={status.label} color={status.color} />
          {user.is_school_owner ? (
            <StatusChip icon={starIcon} label={texts.t('School Owner')} color={colors.warmAccent} />
          ) : null}
          {isDeactivated ? (
            <StatusChip icon={prohibitIcon} label={texts.t('account.deleted.pill')} color={colors.error} />
          ) : null}
        </PersonPortrait>
        {isDeactivated ? (
          <Text variant="caption" tone="muted" align="center">
            {texts.t('account.deactivated.staffNotice')}
          </Text>
        ) : null}
      </View>
    </SurfaceCard>
  )
}

/** Shows which of several names is the family's. */
function UserPersonalInfoCard({user}: {user: SchoolUserRecord}) {
  const texts = useTexts()
  const {t} = texts
  return (
    <SectionHeader title={t('Personal Information')}>
      <InfoRow icon={userIcon} label={t('First name')} value={user.first_name || '—'} />
      <InfoRow icon={usersIcon} label={t('Last name')} value={user.last_name || '—'} />
      <InfoRow icon={identificationBadgeIcon} label={t('Role')} value={userRoleLabel(user.role, texts)} />
    </SectionHeader>
  )
}

function UserContactInfoCard({user: {auth}}: {user: SchoolUserRecord}) {
  const {t} = useTexts()
  const phone = normalizePhoneNumber(auth?.phone ?? '')
  return (
    <SectionHeader title={t('Contact Information')}>
      <InfoRow
        icon={phoneIcon}
        label={t('Phone number')}
        value={phone ? isolatedText(phone) : '—'}
        isVerified={!!phone && auth?.is_phone_verified === true}
      />
      <InfoRow
        icon={envelopeSimpleIcon}
        label={t('Email')}
        value={auth?.email ? isolatedText(auth.email) : '—'}
        isVerified={!!auth?.email && auth.is_email_verified === true}
      />
    </SectionHeader>
  )
}

function AccountDetailsCard({user}: {user: SchoolUserRecord}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const status = accountStatusLook(user, texts, colors)
  return (
    <SectionHeader title={t('Account Details')}>
      <InfoRow icon={userCheckIcon} label={t('Status')} value={status.label} color={status.color} />
      <InfoRow
        icon={starIcon}
        label={t('School Owner')}
        value={user.is_school_owner ? t('Yes') : undefined}
        color={colors.warmAccent}
      />
      <InfoRow icon={calendarCheckIcon} label={t('Joined')} value={formatDetailDate(user.created_at)} />
      <InfoRow
        icon={clockCounterClockwiseIcon}
        label={t('Last Updated')}
        value={formatDetailDate(user.updated_at)}
      />
    </SectionHeader>
  )
}

/** Any other text stays as it came. */
function formatDetailDate(instant: string | undefined): string | undefined {
  const date = instant && parseSchoolTime(instant)
  return date ? formatIsoDate(date) : instant
}
