import {useEffect, useRef, useState} from 'react'
import {IconButton} from '#/components/IconButton'
import {TextField} from '#/components/TextField'
import {magnifyingGlassIcon} from '#/icons/magnifyingGlassIcon'
import {xIcon} from '#/icons/xIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useLatest} from '#/state/useLatest'

interface SearchFieldProps {
  hint: string
  onChange: (text: string) => void
  /** How many milliseconds after the last letter the search begins; clearing takes effect at once. */
  delay?: number
}

export function SearchField({hint, onChange, delay = 0}: SearchFieldProps) {
  const {t} = useTexts()
  const [text, setText] = useState('')
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // A filter may be chosen before the search begins.
  const search = useLatest(onChange)
  useEffect(() => () => clearTimeout(timer.current), [])
  const change = (typed: string) => {
    setText(typed)
    clearTimeout(timer.current)
    if (delay > 0 && typed) timer.current = setTimeout(() => search.current(typed), delay)
    else onChange(typed)
  }
  return (
    <TextField
      value={text}
      onChange={change}
      hint={hint}
      icon={magnifyingGlassIcon}
      inputMode="search"
      enterKeyHint="search"
      autoComplete="off"
      trailing={
        text ? <IconButton icon={xIcon} size={20} label={t('Clear')} onPress={() => change('')} /> : null
      }
    />
  )
}
