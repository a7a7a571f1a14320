import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {Fold, FoldCaret} from '#/components/Fold'
import type {IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {RequiredMark} from '#/components/RequiredMark'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {corners, space} from '#/shell/theme/measures'

interface FoldingSectionProps {
  icon: IconShape
  title: string
  isRequired?: boolean
  /** The section's values in a line, for as long as it is closed. */
  summary?: string | undefined
  isOpenAtFirst?: boolean
  /** A reason to open the section, such as a problem in it; each new one opens it. */
  reasonToOpen?: unknown
  /** The section is needed already, and cannot be folded away. */
  isAlwaysOpen?: boolean
  children: ReactNode
}

/** A part of a long form that keeps out of the way until it is wanted. */
export function FoldingSection({
  icon,
  title,
  isRequired = false,
  summary,
  isOpenAtFirst = false,
  reasonToOpen,
  isAlwaysOpen = false,
  children,
}: FoldingSectionProps) {
  const [isUnfolded, setIsUnfolded] = useState(isOpenAtFirst)
  const isOpen = isAlwaysOpen || isUnfolded
  const [seen, setSeen] = useState<unknown>()
  if (reasonToOpen !== seen) {
    setSeen(reasonToOpen)
    if (reasonToOpen) setIsUnfolded(true)
  }
  const heading = (
    <>
      <IconTile icon={icon} size={40} />
      <View style={{flex: 1}}>
        <View style={{flexDirection: 'row'}}>
          <Text weight="medium">{title}</Text>
          {isRequired ? <RequiredMark /> : null}
        </View>
        {summary && !isOpen ? (
          <Text variant="caption" tone="muted" numberOfLines={2}>
            {summary}
          </Text>
        ) : null}
      </View>
    </>
  )
  return (
    <SurfaceCard padding={0}>
      {isAlwaysOpen ? (
        <View role="heading" aria-level={2} style={headingStyle}>
          {heading}
        </View>
      ) : (
        <Pressable aria-expanded={isOpen} onPress={() => setIsUnfolded(!isOpen)} style={headingStyle}>
          {heading}
          <FoldCaret isOpen={isOpen} />
        </Pressable>
      )}
      <Fold isOpen={isOpen}>
        <View style={{gap: space.large, padding: space.large, paddingTop: space.tiny}}>{children}</View>
      </Fold>
    </SurfaceCard>
  )
}

const headingStyle = {
  flexDirection: 'row',
  alignItems: 'center',
  gap: space.medium,
  minHeight: 64,
  paddingHorizontal: space.large,
  paddingVertical: space.small,
  borderRadius: corners.large,
} as const
