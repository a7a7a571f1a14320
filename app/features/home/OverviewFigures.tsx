import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {Icon, type IconShape} from '#/components/Icon'
import {SkeletonBox} from '#/components/SkeletonBox'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TilePicture} from '#/components/TilePicture'
import {HomeDashboardBloc, type HomeOverviewCounts} from '#/features/home/HomeDashboardBloc'
import {tileGap, useTileWidth} from '#/features/home/homeLayout'
import {openTuitionPlans} from '#/features/home/openServices'
import type {Opening, TileColor} from '#/features/home/ServiceTile'
import {LiveBusTripListCubit} from '#/features/transport/LiveBusTripListCubit'
import {busIcon} from '#/icons/busIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {chalkboardIcon} from '#/icons/chalkboardIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {steeringWheelIcon} from '#/icons/steeringWheelIcon'
import {studentIcon} from '#/icons/studentIcon'
import {canViewTransport, hasPermission, permissionAllowed} from '#/session/permissions'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

interface OverviewFigure {
  readonly isShown: boolean
  readonly label: TextKey
  readonly icon: IconShape
  readonly color: TileColor
  readonly value: number | undefined
  readonly opens: Opening
}

/** How the school stands, in numbers that lead to what they count. */
export function OverviewFigures({onRetry}: {onRetry: () => void}) {
  const session = useSession()
  const {loads, error, ...counts} = useHolderState(useHolder(HomeDashboardBloc))
  const {templateCount, runningTripCount} = useHolderState(useHolder(LiveBusTripListCubit))
  const {schoolManagementEnabled: manages, permissionsLoaded, scopeFailed} = session
  const mayInvite = isGeneralSupervisorSession(session) && hasPermission(session, 'USER_INVITE')
  const transports = canViewTransport(session)

  const figures: readonly OverviewFigure[] = [
    {
      isShown: permissionAllowed(session, 'STUDENT_VIEW'),
      label: 'Students',
      icon: studentIcon,
      color: 'indigo',
      value: counts.students,
      opens: '/supervisor/students-tab',
    },
    {
      isShown: mayInvite,
      label: 'Staff',
      icon: chalkboardTeacherIcon,
      color: 'brand',
      value: counts.staff,
      opens: '/supervisor/staff-tab',
    },
    {
      isShown: manages && permissionAllowed(session, 'SECTION_VIEW'),
      label: 'Classrooms',
      icon: chalkboardIcon,
      color: 'success',
      value: counts.sections,
      opens: '/supervisor/academic-config/sections',
    },
    {
      isShown: manages && permissionAllowed(session, 'TUITION_VIEW'),
      label: 'Pending Fees',
      icon: handCoinsIcon,
      color: 'warmAccent',
      value: counts.pendingTuition,
      opens: openTuitionPlans,
    },
    {
      isShown: transports,
      label: 'transport.tripsPage.title',
      icon: busIcon,
      color: 'brand',
      value: templateCount,
      // A school that only runs buses has a tab for them.
      opens: manages
        ? () => service(Router).push('/supervisor/buses', 'trips')
        : () => service(Router).go('/supervisor/bus-tab'),
    },
    {
      isShown: transports,
      label: 'Running trips count',
      icon: steeringWheelIcon,
      color: 'success',
      value: runningTripCount,
      opens: '/supervisor/fleet-live',
    },
  ]

  const counted = ['students', 'staff', 'sections'] as const satisfies (keyof HomeOverviewCounts)[]
  const hasFailed = scopeFailed || counted.some(part => loads[part] === 'failure')
  return (
    <View>
      {hasFailed ? <ErrorNotice error={error} onRetry={onRetry} /> : null}
      {permissionsLoaded ? (
        <FigureGrid
          figures={figures.filter(({isShown, value}) => isShown && !(hasFailed && value === undefined))}
        />
      ) : hasFailed ? null : (
        <FigureSkeletons />
      )}
    </View>
  )
}

const useFigureWidth = () => useTileWidth(width => (width >= 720 ? 4 : 3))

const grid = {flexDirection: 'row', flexWrap: 'wrap', gap: tileGap} as const

function FigureGrid({figures}: {figures: readonly OverviewFigure[]}) {
  return (
    <View style={grid}>
      {figures.map(figure => (
        <OverviewFigureCard key={figure.label} figure={figure} />
      ))}
    </View>
  )
}

function FigureSkeletons() {
  const width = useFigureWidth()
  return (
    <View style={grid}>
      {['first', 'second', 'third'].map(place => (
        <SkeletonBox key={place} width={width} height={104} radius={20} />
      ))}
    </View>
  )
}

function OverviewFigureCard({figure}: {figure: OverviewFigure}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const {label, icon, color, value, opens} = figure
  const open = () => (typeof opens === 'string' ? service(Router).push(opens) : opens(page))
  return (
    <SurfaceCard
      radius={20}
      padding={12}
      label={`${t(label)}: ${value ?? '…'}`}
      onPress={open}
      style={{width: useFigureWidth()}}
    >
      <View style={{flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 4}}>
        <TilePicture icon={icon} color={colors[color]} size={36} />
        <Text variant="headline" numberOfLines={1} adjustsFontSizeToFit>
          {value ?? '…'}
        </Text>
      </View>
      <View style={{flexDirection: 'row', alignItems: 'center', marginTop: 8}}>
        <Text size={12} weight="medium" tone="muted" numberOfLines={1} grow>
          {t(label)}
        </Text>
        <Icon icon={caretRightIcon} size={12} color={colors.asText(colors.mutedText)} directional />
      </View>
    </SurfaceCard>
  )
}
