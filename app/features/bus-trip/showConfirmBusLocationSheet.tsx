import {useEffect, useRef, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {useNow} from '#/components/format/useNow'
import {Icon} from '#/components/Icon'
import {Spinner} from '#/components/Spinner'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {GpsAccuracyBadge} from '#/features/bus-trip/GpsAccuracyBadge'
import {isAccurate} from '#/features/bus-trip/isAccurate'
import {crosshairIcon} from '#/icons/crosshairIcon'
import {gpsSlashIcon} from '#/icons/gpsSlashIcon'
import {playIcon} from '#/icons/playIcon'
import {warningIcon} from '#/icons/warningIcon'
import {geolocation} from '#/platform/geolocation'
import type {Position} from '#/platform/geolocation/Geolocation'
import {BusMap} from '#/school/transport/BusMap'
import {directionLook} from '#/school/transport/directionLook'
import {timeOfPosition} from '#/session/schoolNow'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder, useHolderState} from '#/state/useHolder'

/** Has the driver confirm which trip begins, and from where; undefined when he does not. */
export const showConfirmBusLocationSheet = (page: PageScope): Promise<Position | undefined> =>
  openSheet<Position>(page, close => <ConfirmBusLocationSheet onClose={close} />)

const nobody: readonly never[] = []

/** In milliseconds: by then the bus may be elsewhere. */
const oldAge = 30_000

function ConfirmBusLocationSheet({onClose}: {onClose: (position?: Position) => void}) {
  const {t} = useTexts()
  const colors = useColors()
  const now = useNow()
  const isLarge = useIsTextLarge()
  const {position, isLocating, hasFailed, refreshLocation} = useOwnPosition()
  const {templates, selectedTemplateId, direction} = useHolderState(useHolder(BusTripCubit))
  const name = templates.find(({id}) => id === selectedTemplateId)?.name
  const {label, ...look} = directionLook({direction})
  const isDoubtful = position && (!isAccurate(position.accuracy) || now - position.time.getTime() > oldAge)
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      {/* The sheet scrolls, so that the trip can be started however low the phone lies in its holder. */}
      <SheetScroll isLast={false} contentContainerStyle={stacked.medium}>
        <Text role="heading" variant="title">
          {t('Confirm the bus location')}
        </Text>
        <TintedNoticeRow {...look} text={[t(label), name].filter(Boolean).join(' · ')} />
        <View
          style={{
            // Large letters need the room for the buttons.
            height: isLarge ? 110 : 220,
            borderRadius: corners.larger,
            overflow: 'hidden',
            alignItems: 'center',
            justifyContent: 'center',
            gap: space.small,
            backgroundColor: colors.mutedSurface,
          }}
        >
          {position ? (
            <View style={{alignSelf: 'stretch', flex: 1}}>
              <BusMap centre={position} bus={position} homes={nobody} />
            </View>
          ) : hasFailed ? (
            <>
              <Icon icon={gpsSlashIcon} size={40} color={colors.asText(colors.mutedText)} />
              <Text role="alert">{t('Could not determine the location')}</Text>
            </>
          ) : (
            <>
              <Spinner size={32} />
              <Text>{t('Locating…')}</Text>
            </>
          )}
        </View>
        <View style={wrapped.small}>
          {position ? <GpsAccuracyBadge accuracy={position.accuracy} /> : null}
          <View style={{marginStart: 'auto'}}>
            <Button
              look="plain"
              icon={crosshairIcon}
              label={t('Refresh location')}
              isBusy={isLocating}
              onPress={refreshLocation}
            />
          </View>
        </View>
        {isDoubtful ? (
          <TintedNoticeRow
            icon={warningIcon}
            color={colors.warning}
            text={t('The location may be inaccurate — refresh, or confirm at your discretion.')}
          />
        ) : null}
      </SheetScroll>
      <Button
        isWide
        height={56}
        icon={playIcon}
        directional
        label={t('Confirm the bus location and start the trip')}
        isDisabled={!position}
        onPress={() => onClose(position)}
      />
      <Button isWide look="plain" label={t('Cancel')} onPress={() => onClose()} />
    </View>
  )
}

/** This phone's position, followed for as long as the view is there. */
function useOwnPosition() {
  const [position, setPosition] = useState<Position>()
  const [isLocating, setIsLocating] = useState(true)
  const [hasFailed, setHasFailed] = useState(false)
  const isShown = useRef(true)

  const take = (found: Position) => {
    if (!isShown.current) return
    setPosition({...found, time: timeOfPosition(found.time)})
    setIsLocating(false)
    setHasFailed(false)
  }
  const refreshLocation = async () => {
    setIsLocating(true)
    try {
      take(await geolocation.current())
    } catch {
      if (!isShown.current) return
      setIsLocating(false)
      setHasFailed(true)
    }
  }
  useEffect(() => {
    isShown.current = true
    void refreshLocation()
    // A position may still come after the single request has failed.
    const stop = geolocation.watch(take, () => {})
    return () => {
      isShown.current = false
      stop()
    }
  }, [])
  return {position, isLocating, hasFailed: hasFailed && !position, refreshLocation}
}
