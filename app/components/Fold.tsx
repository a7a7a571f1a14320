import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {transition} from '#/components/transition'
import {caretDownIcon} from '#/icons/caretDownIcon'
import {Motion} from '#/platform/motion'
import {useColors} from '#/shell/theme/useColors'

/** Content that is there only while its heading is open. */
export function Fold({isOpen, children}: {isOpen: boolean; children: ReactNode}) {
  const [isThere, setIsThere] = useState(isOpen)
  if (isOpen && !isThere) setIsThere(true)
  if (!isThere) return null
  return (
    <Motion shown={isOpen} enter={250} leave={120} onGone={() => setIsThere(false)}>
      {children}
    </Motion>
  )
}

/** An arrow in the heading, which turns over when that opens. */
export function FoldCaret({isOpen}: {isOpen: boolean}) {
  const colors = useColors()
  return (
    <View style={[{transform: [{rotate: isOpen ? '180deg' : '0deg'}]}, transition('transform', 200)]}>
      <Icon icon={caretDownIcon} size={20} color={colors.asText(colors.mutedText)} />
    </View>
  )
}
