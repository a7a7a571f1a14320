import type {ReactNode} from 'react'
import {View} from 'react-native'
import type {IconShape} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {IconTile} from '#/components/IconTile'
import {RowName} from '#/components/rowName'
import {Text} from '#/components/Text'
import {xIcon} from '#/icons/xIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface EntryCardProps {
  icon: IconShape
  title: string
  detail?: string | undefined
  /** More about the entry. */
  children?: ReactNode
  /** Without it the entry stays. */
  onRemove?: (() => void) | undefined
  removeLabel?: string
}

/** One of a few things that belong to a person: a class, a part of the school. */
export function EntryCard({icon, title, detail, children, onRemove, removeLabel}: EntryCardProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        minHeight: 60,
        padding: space.small,
        borderRadius: corners.large,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <IconTile icon={icon} size={40} />
      <View style={{flex: 1, gap: space.hair}}>
        <Text weight="medium">{title}</Text>
        {detail ? (
          <Text variant="caption" tone="muted">
            {detail}
          </Text>
        ) : null}
        {children}
      </View>
      {onRemove ? (
        <RowName name={[title, detail].filter(Boolean).join(', ')}>
          <IconButton icon={xIcon} label={removeLabel ?? t('Delete')} onPress={onRemove} />
        </RowName>
      ) : null}
    </View>
  )
}
