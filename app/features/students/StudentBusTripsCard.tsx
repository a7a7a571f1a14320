import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {SectionHeader} from '#/components/SectionHeader'
import {Text} from '#/components/Text'
import {StudentExtrasCubit} from '#/features/students/StudentExtrasCubit'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {houseIcon} from '#/icons/houseIcon'
import {sunIcon} from '#/icons/sunIcon'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The student's bus trips, to school and home; nothing without any. */
export function StudentBusTripsCard({studentId}: {studentId: string}) {
  const {t} = useTexts()
  const colors = useColors()
  const extras = useHolder(StudentExtrasCubit)
  const {busTrips} = useHolderState(extras)
  useLoad(() => extras.loadBusTrips(studentId), [studentId])
  useReturn(() => extras.reload('busTrips'))
  if (busTrips.length === 0) return null
  return (
    <SectionHeader title={t('Bus trips')}>
      <View>
        {busTrips.map(({templateId, isPickup, busName}) => {
          const title = `${t(isPickup ? 'Pickup' : 'Return')} · ${busName}`
          return (
            <Pressable
              key={templateId}
              onPress={() =>
                service(Router).push('/supervisor/transport-trip/history', {templateId, subtitle: title})
              }
              style={[beside.medium, {minHeight: 56}]}
            >
              <IconTile icon={isPickup ? sunIcon : houseIcon} size={40} />
              <Text weight="medium" grow>
                {title}
              </Text>
              <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
            </Pressable>
          )
        })}
      </View>
    </SectionHeader>
  )
}
