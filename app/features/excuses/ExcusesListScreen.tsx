import {useState} from 'react'
import {View} from 'react-native'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {isolatedName} from '#/components/format/isolatedText'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {AbsenceExcusesBloc} from '#/features/excuses/AbsenceExcusesBloc'
import {excuseStatusLook} from '#/features/excuses/excuseStatusLook'
import {
  type AbsenceExcuse,
  dateRangeText,
  excuseClassName,
  excuseDisplayName,
} from '#/features/excuses/records'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {trashIcon} from '#/icons/trashIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The student whose excuses are shown; all students without one. */
export interface ExcusesOfStudent {
  readonly studentUserId?: string | undefined
  readonly studentName?: string | undefined
}

/** The parents' excuses, the latest first. */
export function ExcusesListScreen({extra = {}}: ScreenProps<ExcusesOfStudent | undefined>) {
  const {t} = useTexts()
  const {studentUserId, studentName} = extra
  const excuses = useHolder(AbsenceExcusesBloc)
  // For one student all excuses are of interest, for the school those that wait.
  const [status, setStatus] = useState<AbsenceExcuse['status'] | undefined>(
    studentUserId ? undefined : 'PENDING',
  )
  useLoadingOverlay(useHolderState(excuses, state => state.saving))
  useLoad(() => excuses.loadAbsenceExcuses(studentUserId, status), [studentUserId, status])
  return (
    <Screen
      title={[t('Absence Excuses'), studentName].filter(Boolean).join(' — ')}
      tabTitle={t('Absence Excuses')}
    >
      <PageHead>
        <SegmentedChoice
          label={t('Absence Excuses')}
          value={status}
          onChange={setStatus}
          options={[
            {value: 'PENDING', label: t('Pending')},
            {value: 'APPROVED', label: t('Approved')},
            {value: 'REJECTED', label: t('Rejected')},
            {value: undefined, label: t('All')},
          ]}
        />
      </PageHead>
      <HolderList
        holder={excuses}
        part="excuses"
        rowHeight={88}
        nameOf={excuseDisplayName}
        empty={{
          icon: listChecksIcon,
          message: t('No excuses'),
          detail: status === 'PENDING' ? t('No pending excuses') : undefined,
        }}
        row={excuse => <ExcuseRow excuse={excuse} />}
      />
    </Screen>
  )
}

function ExcuseRow({excuse}: {excuse: AbsenceExcuse}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const excuses = useHolder(AbsenceExcusesBloc)
  const mayDelete = hasPermission(useSession(), 'ATTENDANCE_UPDATE')
  const name = excuseDisplayName(excuse)
  const className = excuseClassName(excuse)
  const {label, color, icon} = excuseStatusLook(excuse.status)
  const remove = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('Delete'),
      message: t('excuse.deleteQuestion', {name}),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    if (isSure) void excuses.deleteAbsenceExcuse(excuse.id)
  }
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => service(Router).push('/supervisor/excuses/detail', excuse)}
      trailing={
        mayDelete ? (
          <IconButton
            icon={trashIcon}
            size={20}
            label={t('Delete')}
            color={colors.error}
            onPress={() => void remove()}
          />
        ) : null
      }
    >
      <View style={beside.medium}>
        <InitialsAvatar name={name} radius={22} />
        <View style={{flex: 1, gap: space.hair}}>
          <Text weight="medium" numberOfLines={1}>
            {name}
          </Text>
          <View style={[wrapped.small, {rowGap: 0}]}>
            <Text variant="caption" tone="muted">
              {[className && isolatedName(className), dateRangeText(excuse, texts)]
                .filter(Boolean)
                .join(' · ')}
            </Text>
            <StatusChip isDense label={t(label)} color={color} icon={icon} />
          </View>
          {excuse.reason ? (
            <Text variant="label" weight="regular" tone="muted" numberOfLines={1}>
              {excuse.reason}
            </Text>
          ) : null}
        </View>
        <Icon directional icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} />
      </View>
    </SurfaceCard>
  )
}
