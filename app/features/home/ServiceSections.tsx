import type {ReactNode} from 'react'
import {View} from 'react-native'
import {useDrawnCount} from '#/components/useDrawnCount'
import {HomePage} from '#/features/home/HomePage'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {ServiceGrid} from '#/features/home/ServiceGrid'
import type {ServiceSection} from '#/features/home/ServiceTile'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'

interface ServiceSectionsProps {
  sections: readonly ServiceSection[]
  /** Stands above the sections. */
  children?: ReactNode
}

export function ServiceSections({sections, children}: ServiceSectionsProps) {
  const {t} = useTexts()
  const drawn = sections.slice(0, useDrawnCount(sections.length))
  return (
    <HomePage>
      {children}
      {drawn.map(({title, color, tiles}) => (
        <View key={title} style={stacked.medium}>
          <HomeSectionHeader title={t(title)} />
          <ServiceGrid tiles={tiles} color={color} />
        </View>
      ))}
    </HomePage>
  )
}
