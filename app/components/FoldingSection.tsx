import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {Fold, FoldCaret} from '#/components/Fold'
import type {IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'

interface FoldingSectionProps {
  icon: IconShape
  title: string
  /** What stands in it, for as long as it is closed. */
  summary?: string | undefined
  isOpenAtFirst?: boolean
  /** What somebody has to see in it; each new reason opens it. */
  reasonToOpen?: unknown
  children: ReactNode
}

/** A part of a long form that keeps out of the way until it is wanted. */
export function FoldingSection({
  icon,
  title,
  summary,
  isOpenAtFirst = false,
  reasonToOpen,
  children,
}: FoldingSectionProps) {
  const [isOpen, setIsOpen] = useState(isOpenAtFirst)
  const [seen, setSeen] = useState<unknown>()
  if (reasonToOpen !== seen) {
    setSeen(reasonToOpen)
    if (reasonToOpen) setIsOpen(true)
  }
  return (
    <SurfaceCard padding={0}>
      <Pressable
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={{
          flexDirection: 'row',
          alignItems: 'center',
          gap: 12,
          minHeight: 64,
          paddingHorizontal: 16,
          paddingVertical: 10,
          borderRadius: 16,
        }}
      >
        <IconTile icon={icon} size={40} />
        <View style={{flex: 1}}>
          <Text weight="medium">{title}</Text>
          {summary && !isOpen ? (
            <Text variant="caption" tone="muted" numberOfLines={1}>
              {summary}
            </Text>
          ) : null}
        </View>
        <FoldCaret isOpen={isOpen} />
      </Pressable>
      <Fold isOpen={isOpen}>
        <View style={{gap: 16, padding: 16, paddingTop: 4}}>{children}</View>
      </Fold>
    </SurfaceCard>
  )
}
