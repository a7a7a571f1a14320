import {View} from 'react-native'
import {HolderList} from '#/components/HolderList'
import {Text} from '#/components/Text'
import {busIcon} from '#/icons/busIcon'
import {BusListCubit} from '#/school/transport/BusListCubit'
import {BusRow} from '#/school/transport/BusRow'
import {useNoTripsYet} from '#/school/transport/useNoTripsYet'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useLoad} from '#/state/useHolder'

/** The buses with which the user can start a trip, or which they can follow. */
export function BusPickerSection({onPick}: {onPick: (busId: string) => void}) {
  const {t} = useTexts()
  const buses = useHolder(BusListCubit)
  const noTripsYet = useNoTripsYet(() => buses.reload('buses'))
  useLoad(() => buses.loadBuses())
  return (
    <HolderList
      holder={buses}
      part="buses"
      empty={{...noTripsYet, icon: busIcon, message: t('No buses yet')}}
      header={
        <View style={{paddingBottom: space.medium}}>
          <Text role="heading" variant="title">
            {t('Select a bus')}
          </Text>
        </View>
      }
      row={bus => <BusRow bus={bus} onPress={() => onPick(bus.id)} />}
    />
  )
}
