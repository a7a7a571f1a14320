import {startTransition, useEffect, useState} from 'react'
import {View} from 'react-native'
import {HomePage} from '#/features/home/HomePage'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {ServiceGrid} from '#/features/home/ServiceGrid'
import type {ServiceSection} from '#/features/home/ServiceTile'
import {useTexts} from '#/shell/texts/useTexts'

export function ServiceSections({sections}: {sections: readonly ServiceSection[]}) {
  const {t} = useTexts()
  const drawn = useOneByOne(sections)
  return (
    <HomePage>
      {drawn.map(({title, color, tiles}) => (
        <View key={title} style={{gap: 12}}>
          <HomeSectionHeader title={t(title)} />
          <ServiceGrid tiles={tiles} color={color} />
        </View>
      ))}
    </HomePage>
  )
}

/** The first at once, and one more with each frame: a long page opens without holding anything up. */
function useOneByOne<Item>(items: readonly Item[]): readonly Item[] {
  const [count, setCount] = useState(1)
  const isComplete = count >= items.length
  useEffect(() => {
    if (isComplete) return
    const frame = requestAnimationFrame(() => startTransition(() => setCount(count + 1)))
    return () => cancelAnimationFrame(frame)
  }, [count, isComplete])
  return items.slice(0, count)
}
