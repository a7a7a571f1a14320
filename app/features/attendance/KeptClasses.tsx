import {useState} from 'react'
import {View} from 'react-native'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {formatDayMonthYear, parseIsoDate, weekdayLabel} from '#/components/format/dates'
import {listText} from '#/components/format/listText'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {type KeptClass, unsentMarks} from '#/features/attendance/unsentMarks'
import type {MarkedClass} from '#/features/attendance/useMarkedClass'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {trashIcon} from '#/icons/trashIcon'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** The classes that were marked and could not be submitted, on whatever day: each can be opened, or given up. */
export function KeptClasses({marked: {section, date, openKept}}: {marked: MarkedClass}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  // The list is read anew whenever this is drawn.
  const [, setDeleted] = useState<KeptClass>()
  const kept = unsentMarks
    .list()
    .map(({place}) => place)
    .filter(place => place.section.id !== section?.id || place.date !== date)
  const remove = async (place: KeptClass, subject: string) => {
    if (!(await confirmDeletion(page, {subject, message: t('attendance.kept.delete')}))) return
    unsentMarks.open(place).close()
    setDeleted(place)
  }
  return kept.map(place => {
    const day = parseIsoDate(place.date)!
    const name = gradeSectionLabel(place.section)
    const when = listText([weekdayLabel(day, texts), formatDayMonthYear(day, texts.language)], texts)
    return (
      <SurfaceCard
        key={`${place.section.id} ${place.date}`}
        padding={space.medium}
        onPress={() => openKept(place)}
        trailing={
          <IconButton
            icon={trashIcon}
            label={`${t('Delete')}: ${name}`}
            color={colors.error}
            onPress={() => void remove(place, `${name} · ${when}`)}
          />
        }
      >
        <View style={beside.medium}>
          <View style={{flex: 1, gap: space.hair}}>
            <Text weight="medium">{name}</Text>
            <Text variant="caption" color={colors.asText(colors.amber)}>
              {`${t('attendance.kept')} · ${when}`}
            </Text>
          </View>
          <Icon directional icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} />
        </View>
      </SurfaceCard>
    )
  })
}
