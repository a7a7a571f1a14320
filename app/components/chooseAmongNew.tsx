import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import type {PageScope} from '#/state/useHolder'

interface Row {
  readonly id: string
  readonly created_at?: string
}

interface Choice<Item> {
  rows: readonly Item[]
  describe: (row: Item) => readonly (string | null | undefined)[]
}

/**
 * After a lost answer: shows the records that are new since then, and answers with the one that its user has recognised
 * as theirs; undefined when they think better of it.
 */
export const chooseAmongNew = <Item extends Row>(
  page: PageScope,
  rows: Choice<Item>['rows'],
  describe: Choice<Item>['describe'],
): Promise<Item | 'none' | undefined> =>
  openSheet<Item | 'none'>(page, close => <NewRows rows={rows} describe={describe} onChoose={close} />)

function NewRows<Item extends Row>({
  rows,
  describe,
  onChoose,
}: Choice<Item> & {onChoose: (choice: Item | 'none') => void}) {
  const {t} = useTexts()
  return (
    <View style={{flexShrink: 1, gap: space.large}}>
      <View style={stacked.tiny}>
        <Text role="heading" variant="title">
          {t('form.among.title')}
        </Text>
        <Text tone="muted">{t('form.among.message')}</Text>
      </View>
      <SheetScroll isLast={false} contentContainerStyle={stacked.small}>
        {rows.map(row => {
          const [name, ...details] = describe(row).filter(Boolean)
          return (
            <SurfaceCard key={row.id} padding={space.medium} onPress={() => onChoose(row)}>
              <Text weight="medium">{name}</Text>
              {details.map(detail => (
                <Text key={detail} variant="caption" tone="muted">
                  {detail}
                </Text>
              ))}
              {row.created_at ? <TimeAgo time={row.created_at} /> : null}
            </SurfaceCard>
          )
        })}
      </SheetScroll>
      <Button isWide label={t('form.among.none')} onPress={() => onChoose('none')} />
    </View>
  )
}
