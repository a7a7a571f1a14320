import {useDeferredValue} from 'react'
import {View} from 'react-native'
import {HomePage} from '#/features/home/HomePage'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {ServiceGrid} from '#/features/home/ServiceGrid'
import type {ServiceSection} from '#/features/home/ServiceTile'
import {drawnWhenSeen} from '#/platform/drawn-when-seen'
import {useTexts} from '#/shell/texts/useTexts'

export function ServiceSections({sections}: {sections: readonly ServiceSection[]}) {
  const {t} = useTexts()
  // The tab opens with the first section; the others follow without holding anything up.
  const drawn = useDeferredValue(sections, sections.slice(0, 1))
  return (
    <HomePage>
      {drawn.map(({title, color, tiles}) => (
        <View key={title} style={[drawnWhenSeen, {gap: 12}]}>
          <HomeSectionHeader title={t(title)} />
          <ServiceGrid tiles={tiles} color={color} />
        </View>
      ))}
    </HomePage>
  )
}
