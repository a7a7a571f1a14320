/*
 * Draws a titled card whose content folds away under its heading. A needed section has a plain
 * heading and stays open; otherwise the heading is a button that flips the local fold state and
 * shows the summary only while the section is closed. Both forms share `Heading` and
 * `headingStyle`, so they look alike when a section changes from one to the other.
 */
import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {Fold, FoldCaret} from '#/components/Fold'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {useColors} from '#/shell/theme/useColors'

interface FoldedSectionProps {
  icon: IconShape
  title: string
  /** What it holds by now. */
  summary?: string | undefined
  /** The announcement needs it: it cannot be folded away. */
  isNeeded: boolean
  children: ReactNode
}

/** What most announcements do without: one line, until somebody wants it. */
export function FoldedSection({icon, title, summary, isNeeded, children}: FoldedSectionProps) {
  // Kept while the section is needed: once it no longer is, it returns to the state in which the
  // user left it, folded by default.
  const [isUnfolded, setIsUnfolded] = useState(false)
  const isOpen = isNeeded || isUnfolded
  return (
    <SurfaceCard padding={0}>
      {isNeeded ? (
        <View role="heading" style={headingStyle}>
          <Heading icon={icon} title={title} />
        </View>
      ) : (
        <Pressable aria-expanded={isOpen} onPress={() => setIsUnfolded(!isUnfolded)} style={headingStyle}>
          <Heading icon={icon} title={title} />
          <View style={{flex: 1, flexDirection: 'row', justifyContent: 'flex-end'}}>
            {summary && !isOpen ? (
              <Text variant="caption" tone="muted" numberOfLines={1}>
                {summary}
              </Text>
            ) : null}
          </View>
          <FoldCaret isOpen={isOpen} />
        </Pressable>
      )}
      <Fold isOpen={isOpen}>
        <View style={{gap: 16, padding: 16, paddingTop: 4}}>{children}</View>
      </Fold>
    </SurfaceCard>
  )
}

/**
 * `as const` keeps `row` and `center` as literal types, since style props do not accept a plain
 * string there.
 */
const headingStyle = {
  flexDirection: 'row',
  alignItems: 'center',
  gap: 12,
  minHeight: 52,
  paddingHorizontal: 16,
} as const

function Heading({icon, title}: {icon: IconShape; title: string}) {
  const colors = useColors()
  return (
    <>
      <Icon icon={icon} size={20} color={colors.asText(colors.brand)} />
      <Text weight="medium">{title}</Text>
    </>
  )
}
