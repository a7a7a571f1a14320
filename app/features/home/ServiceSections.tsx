import {Fragment} from 'react'
import {HomePage} from '#/features/home/HomePage'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {ServiceGrid} from '#/features/home/ServiceGrid'
import type {ServiceSection} from '#/features/home/ServiceTile'
import {useTexts} from '#/shell/texts/useTexts'

export function ServiceSections({sections}: {sections: readonly ServiceSection[]}) {
  const {t} = useTexts()
  return (
    <HomePage>
      {sections.map(({title, color, tiles}) => (
        <Fragment key={title}>
          <HomeSectionHeader title={t(title)} />
          <ServiceGrid tiles={tiles} color={color} />
        </Fragment>
      ))}
    </HomePage>
  )
}
