import {type ReactNode, useEffect} from 'react'
import {View} from 'react-native'
import type {BusTripDirection} from '#/api/types.generated'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {Pressable} from '#/components/Pressable'
import {RowName} from '#/components/rowName'
import {Spinner} from '#/components/Spinner'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {ShieldOnChange} from '#/features/bus-trip/ShieldOnChange'
import {StudentTripStatusChip} from '#/features/bus-trip/StudentTripStatusChip'
import {
  actionsBeforeAnswer,
  isUndoable,
  type RecordedAction,
  type StudentTripAction,
  studentActionLooks,
  type TripStudentRowAction,
  tripStudentActions,
} from '#/features/bus-trip/tripStudentActions'
import {UndoCountdown} from '#/features/bus-trip/UndoCountdown'
import {actionHeight, UndoCountdownBar} from '#/features/bus-trip/UndoCountdownBar'
import {clockIcon} from '#/icons/clockIcon'
import {cloudSlashIcon} from '#/icons/cloudSlashIcon'
import {mapPinAreaIcon} from '#/icons/mapPinAreaIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {mapPinPlusIcon} from '#/icons/mapPinPlusIcon'
import {phoneIcon} from '#/icons/phoneIcon'
import {isReturnTrip} from '#/school/transport/records'
import {StopNumberBadge} from '#/school/transport/StopNumberBadge'
import {type KnownTripStatus, tripStudentStatusColor} from '#/school/transport/studentTripStatus'
import {mayOperateTrips} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState, useOwnHolder} from '#/state/useHolder'

interface TripStudentRowProps {
  name: string
  status: KnownTripStatus
  direction: BusTripDirection
  stopNumber: number | undefined
  /** The time at which the bus will be there. */
  timeText?: string | undefined
  /** A recording that is on its way: the menu offers what corrects it. */
  pendingAction?: RecordedAction | undefined
  /** A recording that waits for a network. The driver can still make another one. */
  unsentAction?: RecordedAction | undefined
  /** Parents are told by themselves, so the button for that stands in the menu. */
  notifyInMenu: boolean
  hasLocation: boolean
  /** Set when the parents have asked for another place. */
  onReviewLocationRequest?: (() => void) | undefined
  onChangeLocation?: (() => void) | undefined
  isHighlighted: boolean
  onPress: () => void
  onAction: (action: StudentTripAction) => void
  /** Called when a recording can be taken back for a few seconds, and with undefined once that is over. */
  onCountdown?: ((action: RecordedAction | undefined) => void) | undefined
}

/** A student on a running trip, and the buttons for his recordings. */
export function TripStudentRow(props: TripStudentRowProps) {
  const {name, status, direction, stopNumber, notifyInMenu, isHighlighted} = props
  const {timeText, pendingAction, unsentAction, onAction, onCountdown} = props
  const {t} = useTexts()
  const colors = useColors()
  const countdown = useOwnHolder(() => new UndoCountdown())
  const {action: waiting, secondsLeft, turn} = useHolderState(countdown)
  const mayRecord = mayOperateTrips(useSession())
  useEffect(() => {
    if (!waiting || waiting === 'call') return
    onCountdown?.(waiting)
    // Also when the row is taken away.
    return () => onCountdown?.(undefined)
  }, [waiting])
  const unanswered = unsentAction ?? pendingAction
  const offered = unanswered
    ? actionsBeforeAnswer(direction, status, unanswered)
    : tripStudentActions(direction, status, notifyInMenu)
  const actions = mayRecord ? offered : []
  const act = (kind: StudentTripAction) =>
    isUndoable(direction, kind) ? countdown.start(kind, () => onAction(kind)) : onAction(kind)

  const buttons = actions.filter(({inMenu}) => !inMenu)
  // On the way home the time comes once a student is on the bus. There it moves no other student's buttons.
  const isTimeBelow = isReturnTrip({direction}) && buttons.length === 1
  const isHome = unanswered === 'alight'

  const lower = () => {
    if (waiting) {
      return (
        <UndoCountdownBar
          isTappedAtEnd={buttons.length > 1 && buttons.at(-1)?.kind === waiting}
          message={t(waiting === 'alight' ? 'Recording arrival…' : 'Recording boarding…')}
          secondsLeft={secondsLeft}
          onUndo={() => countdown.undo()}
        />
      )
    }
    if (pendingAction && !unsentAction) return <Busy />
    if (buttons.length === 0) return null
    return (
      <ActionButtons actions={buttons} onPress={act}>
        {isTimeBelow ? <Time text={timeText} /> : null}
      </ActionButtons>
    )
  }

  return (
    // Two children may have one name.
    <RowName name={[name, stopNumber].filter(Boolean).join(' ')}>
      <View
        style={{
          gap: space.small,
          padding: space.small,
          borderRadius: corners.large,
          borderWidth: 2,
          borderColor: isHighlighted ? colors.asText(colors.brand) : colors.strongOutline,
          backgroundColor: colors.surface,
        }}
      >
        <View style={{flexDirection: 'row', alignItems: 'center'}}>
          <StopOfStudent {...props} timeText={isTimeBelow || isHome ? undefined : timeText} />
          <IconButton
            icon={phoneIcon}
            label={t('Call')}
            color={colors.asText(colors.brand)}
            onPress={() => onAction('call')}
            isDisabled={!!waiting}
          />
          <Menu {...props} actions={actions.filter(({inMenu}) => inMenu)} isDisabled={!!waiting} />
        </View>
        {lower()}
        {/* "Undo" stands where "Boarded" was, and the next button where the last one was. */}
        <ShieldOnChange content={`${turn} ${status} ${unsentAction}`} />
      </View>
    </RowName>
  )
}

/** The student's name and status; a tap shows his home on the map. */
function StopOfStudent(props: TripStudentRowProps) {
  const {name, status, direction, stopNumber, timeText, unsentAction, hasLocation, onPress} = props
  const {t} = useTexts()
  const colors = useColors()
  return (
    <Pressable onPress={onPress} style={[beside.small, {flex: 1, minHeight: 44}]}>
      <StopNumberBadge number={stopNumber} color={tripStudentStatusColor(status, colors)} />
      <View style={{flex: 1, gap: space.tiny}}>
        <Text variant="subtitle" weight="bold" numberOfLines={2}>
          {name}
        </Text>
        <View style={wrapped.tiny}>
          {unsentAction ? (
            <Unsent action={unsentAction} />
          ) : (
            <StudentTripStatusChip status={status} direction={direction} />
          )}
          <Time text={timeText} />
          {props.onReviewLocationRequest ? (
            <StatusChip
              icon={mapPinAreaIcon}
              label={t('Location change requested')}
              color={colors.amber}
              isLarge
            />
          ) : hasLocation ? null : (
            <StatusChip icon={mapPinIcon} label={t('No location set')} color={colors.error} isLarge />
          )}
        </View>
      </View>
    </Pressable>
  )
}

function Menu({
  actions,
  hasLocation,
  onReviewLocationRequest,
  onChangeLocation,
  onAction,
  isDisabled,
}: TripStudentRowProps & {actions: readonly TripStudentRowAction[]; isDisabled: boolean}) {
  const {t} = useTexts()
  return (
    <MoreOptionsButton
      isDisabled={isDisabled}
      items={[
        onReviewLocationRequest && {
          icon: mapPinAreaIcon,
          label: t('Review location request'),
          onPress: onReviewLocationRequest,
        },
        ...actions.map(({kind, icon, label}) => ({icon, label: t(label), onPress: () => onAction(kind)})),
        onChangeLocation && {
          icon: hasLocation ? mapPinIcon : mapPinPlusIcon,
          label: t('Change location'),
          onPress: onChangeLocation,
        },
      ]}
    />
  )
}

interface ActionButtonsProps {
  actions: readonly TripStudentRowAction[]
  onPress: (action: StudentTripAction) => void
  /** Stands beside a single button. */
  children: ReactNode
}

/** The button that most students need next stands out. */
function ActionButtons({actions, onPress, children}: ActionButtonsProps) {
  const {t} = useTexts()
  return (
    <View style={columns.small}>
      {actions.map(({kind, icon, label}) => (
        <Button
          key={kind}
          isEqual
          icon={icon}
          label={t(label)}
          look={kind === 'board' || kind === 'alight' ? 'filled' : 'tinted'}
          height={actionHeight}
          onPress={() => onPress(kind)}
        />
      ))}
      {/* "Undo" will stand there: one tap too many takes nothing back. */}
      {actions.length === 1 ? <View style={{flex: 1, justifyContent: 'center'}}>{children}</View> : null}
    </View>
  )
}

function Time({text}: {text: string | undefined}) {
  const colors = useColors()
  return text ? <StatusChip icon={clockIcon} label={text} color={colors.brand} isLarge /> : null
}

/** Stands for the status, so that no row changes its height when many of them are sent at once. */
function Unsent({action}: {action: RecordedAction}) {
  const {t} = useTexts()
  const colors = useColors()
  const color = colors.asText(colors.warning)
  return (
    <View style={[beside.tiny, {maxWidth: '100%', paddingVertical: space.tiny}]}>
      <Icon icon={cloudSlashIcon} size={18} color={color} />
      <View style={{flexShrink: 1}}>
        <Text variant="label" color={color}>
          {`${t(studentActionLooks[action].label)} · ${t('Waiting for the network')}`}
        </Text>
      </View>
    </View>
  )
}

const Busy = () => (
  <View style={{height: actionHeight, justifyContent: 'center'}}>
    <Spinner />
  </View>
)
