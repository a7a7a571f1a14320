import {useState} from 'react'
import {View} from 'react-native'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {formatDayMonthYear, parseIsoDate, weekdayLabel} from '#/components/format/dates'
import {listText} from '#/components/format/listText'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {trashIcon} from '#/icons/trashIcon'
import type {Unsent} from '#/session/Unsent'
import type {Kept} from '#/session/unsentShelf'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface KeptEntriesProps<Place> {
  unsent: Unsent<Place, unknown>
  /** The place that the page shows is not listed. */
  isShown: (place: Place) => boolean
  nameOf: (kept: Kept<Place>) => string
  dayOf: (place: Place) => string | undefined
  /** How they stand. */
  state: string
  /** Says in the question before a deletion what will be lost. */
  loss: string
  onOpen: (place: Place) => void
}

/** The classes for which something was entered that could not be sent: each can be opened, or given up. */
export function KeptEntries<Place>({
  unsent,
  isShown,
  nameOf,
  dayOf,
  state,
  loss,
  onOpen,
}: KeptEntriesProps<Place>) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const [deleted, setDeleted] = useState<readonly string[]>([])
  const listed = unsent.list().filter(({key, place}) => !deleted.includes(key) && !isShown(place))
  const remove = async (key: string, subject: string) => {
    if (!(await confirmDeletion(page, {subject, message: loss, confirmLabel: t('Delete')}))) return
    unsent.giveUp(key)
    setDeleted([...deleted, key])
  }
  return listed.map(kept => {
    const {key, place} = kept
    const name = nameOf(kept)
    const day = parseIsoDate(dayOf(place) ?? '')
    const when = day && listText([weekdayLabel(day, texts), formatDayMonthYear(day, texts.language)], texts)
    return (
      <SurfaceCard
        key={key}
        padding={space.medium}
        onPress={() => onOpen(place)}
        trailing={
          <IconButton
            icon={trashIcon}
            label={`${t('Delete')}: ${name}`}
            color={colors.error}
            onPress={() => void remove(key, [name, when].filter(Boolean).join(' · '))}
          />
        }
      >
        <View style={beside.medium}>
          <View style={{flex: 1, gap: space.hair}}>
            <Text weight="medium">{name}</Text>
            <Text variant="caption" color={colors.asText(colors.amber)}>
              {[state, when].filter(Boolean).join(' · ')}
            </Text>
          </View>
          <Icon directional icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} />
        </View>
      </SurfaceCard>
    )
  })
}
