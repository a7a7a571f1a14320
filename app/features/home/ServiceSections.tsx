import {Fragment, useDeferredValue} from 'react'
import {HomePage} from '#/features/home/HomePage'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {ServiceGrid} from '#/features/home/ServiceGrid'
import type {ServiceSection} from '#/features/home/ServiceTile'
import {useTexts} from '#/shell/texts/useTexts'

export function ServiceSections({sections}: {sections: readonly ServiceSection[]}) {
  const {t} = useTexts()
  // What the window shows comes first, so that the tab opens at once.
  const drawn = useDeferredValue(sections, sections.slice(0, 3))
  return (
    <HomePage>
      {drawn.map(({title, color, tiles}) => (
        <Fragment key={title}>
          <HomeSectionHeader title={t(title)} />
          <ServiceGrid tiles={tiles} color={color} />
        </Fragment>
      ))}
    </HomePage>
  )
}
