import {View} from 'react-native'
import {useDrawnCount} from '#/components/useDrawnCount'
import {HomePage} from '#/features/home/HomePage'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {ServiceGrid} from '#/features/home/ServiceGrid'
import type {ServiceSection} from '#/features/home/ServiceTile'
import {useTexts} from '#/shell/texts/useTexts'

export function ServiceSections({sections}: {sections: readonly ServiceSection[]}) {
  const {t} = useTexts()
  const drawn = sections.slice(0, useDrawnCount(sections.length))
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
