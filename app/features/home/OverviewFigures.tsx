import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FittingText} from '#/components/FittingText'
import {Icon, type IconShape} from '#/components/Icon'
import {SkeletonBox} from '#/components/SkeletonBox'
import {SurfaceCard} from '#/components/SurfaceCard'
import {type TileColor, TilePicture} from '#/components/TilePicture'
import {HomeDashboardBloc} from '#/features/home/HomeDashboardBloc'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {tileGap, useTileWidth} from '#/features/home/homeLayout'
import {openTuitionPlans} from '#/features/home/openServices'
import type {Opening} from '#/features/home/ServiceTile'
import {busIcon} from '#/icons/busIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {chalkboardIcon} from '#/icons/chalkboardIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {steeringWheelIcon} from '#/icons/steeringWheelIcon'
import {studentIcon} from '#/icons/studentIcon'
import {LiveBusTripListCubit} from '#/school/transport/LiveBusTripListCubit'
import {canViewTransport, hasPermission, permissionAllowed} from '#/session/permissions'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The school's figures, each of which leads to its list. */
export function OverviewFigures({onRetry}: {onRetry: () => void}) {
  const {t} = useTexts()
  const {permissionsLoaded, scopeError} = useSession()
  const figures = useFigures()
  const error = useHolderState(useHolder(HomeDashboardBloc), ({loads}) =>
    counted.map(part => loads[part]?.error).find(Boolean),
  )
  const failure = error ?? scopeError
  if (figures.length === 0) return null
  return (
    <>
      <HomeSectionHeader title={t('Overview')} />
      {failure ? <ErrorNotice error={failure} onRetry={onRetry} /> : null}
      {permissionsLoaded ? (
        <View style={grid}>
          {figures.map(([, label, icon, color, value, opens]) => (
            <OverviewFigureCard
              key={label}
              labels={figures.map(([, name]) => t(name))}
              label={label}
              icon={icon}
              color={color}
              value={value}
              values={figures.map(([, , , , one]) => textOf(one))}
              opens={opens}
            />
          ))}
        </View>
      ) : failure ? null : (
        <FigureSkeletons />
      )}
    </>
  )
}

/** Whether it is shown, its name, icon, colour and number, and the page that it opens. */
type OverviewFigure = readonly [
  isShown: boolean,
  label: TextKey,
  icon: IconShape,
  color: TileColor,
  value: number | undefined,
  opens: Opening,
]

function useFigures(): readonly OverviewFigure[] {
  const session = useSession()
  const home = useHolder(HomeDashboardBloc)
  const trips = useHolder(LiveBusTripListCubit)
  // One by one, so that no figure is drawn again when only `loads` changes.
  const students = useHolderState(home, state => state.students)
  const staff = useHolderState(home, state => state.staff)
  const sections = useHolderState(home, state => state.sections)
  const pendingTuition = useHolderState(home, state => state.pendingTuition)
  const templateCount = useHolderState(trips, state => state.templateCount)
  const runningTripCount = useHolderState(trips, state => state.runningTripCount)
  const manages = session.schoolManagementEnabled
  const mayInvite = isGeneralSupervisorSession(session) && hasPermission(session, 'USER_INVITE')
  const mayViewStudents = permissionAllowed(session, 'STUDENT_VIEW')
  const mayViewSections = manages && permissionAllowed(session, 'SECTION_VIEW')
  const mayViewTuition = manages && permissionAllowed(session, 'TUITION_VIEW')
  const transports = canViewTransport(session)
  // A school that only runs buses has a tab for them.
  const openTrips = () =>
    manages ? service(Router).push('/supervisor/buses', 'trips') : service(Router).go('/supervisor/bus-tab')
  const figures: readonly OverviewFigure[] = [
    [mayViewStudents, 'Students', studentIcon, 'indigo', students, '/supervisor/students-tab'],
    [mayInvite, 'Staff', chalkboardTeacherIcon, 'brand', staff, '/supervisor/staff-tab'],
    [
      mayViewSections,
      'Classrooms',
      chalkboardIcon,
      'success',
      sections,
      '/supervisor/academic-config/sections',
    ],
    [mayViewTuition, 'Pending Fees', handCoinsIcon, 'warmAccent', pendingTuition, openTuitionPlans],
    [transports, 'transport.tripsPage.title', busIcon, 'brand', templateCount, openTrips],
    [
      transports,
      'Running trips count',
      steeringWheelIcon,
      'success',
      runningTripCount,
      '/supervisor/fleet-live',
    ],
  ]
  return figures.filter(([isShown]) => isShown)
}

/** The figures need all three of these; others may be missing. */
const counted = ['students', 'staff', 'sections'] as const

/** On wide screens the rows are as even as can be: six figures stand three and three, or all side by side. */
const useFigureWidth = (count: number) =>
  useTileWidth(width => {
    const most = width >= 960 ? 6 : width >= 720 ? 4 : 3
    return Math.max(3, Math.ceil(count / Math.ceil(count / most)))
  })

const textOf = (value: number | undefined) => String(value ?? '…')

const grid = {flexDirection: 'row', flexWrap: 'wrap', gap: tileGap} as const

function FigureSkeletons() {
  const width = useFigureWidth(3)
  return (
    <View style={grid}>
      {['first', 'second', 'third'].map(place => (
        <SkeletonBox key={place} width={width} height={104} radius={20} />
      ))}
    </View>
  )
}

interface OverviewFigureCardProps {
  /** The labels of all figures. */
  labels: readonly string[]
  label: TextKey
  icon: IconShape
  color: TileColor
  value: number | undefined
  /** The values of all figures. */
  values: readonly string[]
  opens: Opening
}

/** The room inside a figure's card, which on small phones is hardly wider than its number. */
const padding = 10
const picture = 32

function OverviewFigureCard({labels, label, icon, color, value, values, opens}: OverviewFigureCardProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const width = useFigureWidth(labels.length)
  const open = () => (typeof opens === 'string' ? service(Router).push(opens) : opens(page))
  return (
    <SurfaceCard
      radius={20}
      padding={padding}
      label={`${t(label)}: ${textOf(value)}`}
      onPress={open}
      style={{width}}
    >
      <View style={{flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between'}}>
        <TilePicture icon={icon} color={colors[color]} size={picture} />
        <FittingText
          text={textOf(value)}
          among={values}
          room={width - 2 * padding - picture - 6}
          size={24}
          weight="bold"
          numberOfLines={1}
        />
      </View>
      <View style={{flexDirection: 'row', alignItems: 'center', marginTop: space.small}}>
        <FittingText
          text={t(label)}
          among={labels}
          room={width - 2 * padding - 10}
          size={12}
          weight="medium"
          tone="muted"
          numberOfLines={2}
          isRoomFixed={false}
          grow
        />
        {/* The arrow does not fill its place: without this it would stand apart from the edge. */}
        <View style={{marginEnd: -space.hair}}>
          <Icon icon={caretRightIcon} size={10} color={colors.asText(colors.mutedText)} directional />
        </View>
      </View>
    </SurfaceCard>
  )
}
