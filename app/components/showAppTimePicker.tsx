import {type Ref, useRef, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openDialog} from '#/components/floating/openSheet'
import {TapShield} from '#/components/floating/TapShield'
import {IconButton} from '#/components/IconButton'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {minusCircleIcon} from '#/icons/minusCircleIcon'
import {plusCircleIcon} from '#/icons/plusCircleIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, stacked} from '#/shell/theme/layouts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

/** Lets the user pick a time of day, in minutes since midnight; undefined when they leave it. */
export const showAppTimePicker = (page: PageScope, value: number): Promise<number | undefined> =>
  openDialog<number>(page, close => <TimePicker value={value} onPick={close} />)

/** The same for a whole hour of the day. */
export async function showAppHourPicker(page: PageScope, hour: number): Promise<number | undefined> {
  const minutes = await openDialog<number>(page, close => (
    <TimePicker value={hour * 60} isWhole onPick={close} />
  ))
  return minutes === undefined ? undefined : minutes / 60
}

const hours = Array.from({length: 24}, (_, hour) => hour)
const fiveMinutes = Array.from({length: 12}, (_, index) => index * 5)
const twoDigits = (part: number) => String(part).padStart(2, '0')

interface TimePickerProps {
  value: number
  /** Only the hour can be chosen. */
  isWhole?: boolean
  onPick: (time?: number) => void
}

function TimePicker({value, isWhole = false, onPick}: TimePickerProps) {
  const {t} = useTexts()
  const [hour, setHour] = useState(Math.floor(value / 60) % 24)
  const [minute, setMinute] = useState(value % 60)
  const [isChoosingMinute, setIsChoosingMinute] = useState(false)
  const minutePart = useRef<View>(null)
  const chooseHour = (chosen: number) => {
    setHour(chosen)
    if (isWhole) return
    setIsChoosingMinute(true)
    // The hours go with the focus, and the keyboard would begin again at the sheet's top.
    minutePart.current?.focus()
  }
  const setMinuteLabel = (value: number) => t('Set {what} to {value}', {what: t('Minute'), value})
  const [less, more] = [(minute + 59) % 60, (minute + 1) % 60]
  return (
    <View style={stacked.large}>
      <Text role="heading" variant="label" tone="muted">
        {t('Choose a time')}
      </Text>
      <View style={[beside.small, {direction: 'ltr', justifyContent: 'center'}]}>
        <TimePart
          label={t('Hour')}
          value={hour}
          isChosen={!isChoosingMinute}
          onPress={() => setIsChoosingMinute(false)}
        />
        <Text variant="display">:</Text>
        <TimePart
          ref={minutePart}
          label={t('Minute')}
          value={minute}
          isChosen={isChoosingMinute}
          isDisabled={isWhole}
          onPress={() => setIsChoosingMinute(true)}
        />
      </View>
      <View>
        {isChoosingMinute ? (
          <View style={stacked.small}>
            <Choices values={fiveMinutes} chosen={minute} onPick={setMinute} />
            <View style={[columns.larger, {direction: 'ltr', justifyContent: 'center'}]}>
              <IconButton
                icon={minusCircleIcon}
                label={setMinuteLabel(less)}
                onPress={() => setMinute(less)}
              />
              <IconButton
                icon={plusCircleIcon}
                label={setMinuteLabel(more)}
                onPress={() => setMinute(more)}
              />
            </View>
          </View>
        ) : (
          <Choices values={hours} chosen={hour} onPick={chooseHour} />
        )}
        <TapShield key={String(isChoosingMinute)} />
      </View>
      <View style={[columns.small, {justifyContent: 'flex-end'}]}>
        <Button look="plain" label={t('Cancel')} onPress={() => onPick()} />
        <Button look="plain" label={t('Confirm')} onPress={() => onPick(hour * 60 + minute)} />
      </View>
    </View>
  )
}

interface TimePartProps {
  label: string
  value: number
  isChosen: boolean
  isDisabled?: boolean
  onPress: () => void
  ref?: Ref<View>
}

function TimePart({label, value, isChosen, isDisabled = false, onPress, ref}: TimePartProps) {
  const colors = useColors()
  return (
    <Pressable
      ref={ref!}
      label={`${label} ${twoDigits(value)}`}
      isChosen={isChosen}
      disabled={isDisabled}
      onPress={onPress}
      style={{
        width: 84,
        height: 64,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: corners.medium,
        backgroundColor: isChosen ? colors.asFill(colors.brand) : colors.mutedSurface,
      }}
    >
      <Text variant="display" tone={isChosen ? 'onFill' : 'text'}>
        {twoDigits(value)}
      </Text>
    </Pressable>
  )
}

interface ChoicesProps {
  values: readonly number[]
  chosen: number
  onPick: (value: number) => void
}

/** Six in a row, from left to right in every language, as on a clock's display. */
function Choices({values, chosen, onPick}: ChoicesProps) {
  const colors = useColors()
  return (
    <View role="toolbar" style={{flexDirection: 'row', direction: 'ltr', flexWrap: 'wrap'}}>
      {values.map(value => (
        <Pressable
          key={value}
          isChosen={value === chosen}
          onPress={() => onPick(value)}
          style={{
            width: `${100 / 6}%`,
            height: 44,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: corners.round,
            backgroundColor: value === chosen ? colors.asFill(colors.brand) : 'transparent',
          }}
        >
          <Text tone={value === chosen ? 'onFill' : 'text'} weight={value === chosen ? 'bold' : 'regular'}>
            {twoDigits(value)}
          </Text>
        </Pressable>
      ))}
    </View>
  )
}
