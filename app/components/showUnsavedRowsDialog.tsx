import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openDialog} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

interface UnsavedRows {
  title: string
  body: string
  names: readonly string[]
  retryLabel: string
}

/** Names the people whose row was not saved though the others were; true when the user wants to try again. */
export const showUnsavedRowsDialog = async (page: PageScope, rows: UnsavedRows): Promise<boolean> =>
  (await openDialog<boolean>(page, close => <UnsavedRowsDialog {...rows} onAnswer={close} />)) === true

function UnsavedRowsDialog({
  title,
  body,
  names,
  retryLabel,
  onAnswer,
}: UnsavedRows & {onAnswer: (isRetried: boolean) => void}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <View style={beside.small}>
        <Icon icon={warningCircleIcon} color={colors.asText(colors.error)} />
        <Text role="heading" variant="title" grow>
          {title}
        </Text>
      </View>
      <Text tone="muted">{body}</Text>
      <SheetScroll>
        {names.map(name => (
          <Text key={name} weight="medium">
            • {name}
          </Text>
        ))}
      </SheetScroll>
      <View style={[columns.small, {justifyContent: 'flex-end', flexWrap: 'wrap'}]}>
        <Button look="plain" label={t('OK')} onPress={() => onAnswer(false)} />
        <Button label={retryLabel} onPress={() => onAnswer(true)} />
      </View>
    </View>
  )
}
