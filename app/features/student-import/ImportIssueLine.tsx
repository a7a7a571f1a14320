import {View} from 'react-native'
import {isolatedName} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {type ImportRowIssue, importIssueMessage} from '#/features/student-import/records'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {warningIcon} from '#/icons/warningIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Never cut short: the user has to mend this in the file. */
export function ImportIssueLine({issue}: {issue: ImportRowIssue}) {
  const texts = useTexts()
  const colors = useColors()
  const isError = issue.severity === 'ERROR'
  const color = colors.asText(isError ? colors.error : colors.amber)
  const value = issue.raw_value?.trim()
  return (
    <View style={columns.tight}>
      <View style={{paddingTop: space.hair}}>
        <Icon icon={isError ? warningCircleIcon : warningIcon} size={16} color={color} />
      </View>
      <View style={{flex: 1}}>
        <Text variant="caption" weight="medium" color={color}>
          {importIssueMessage(issue, texts)}
        </Text>
        {value ? (
          <Text variant="caption" tone="muted">
            {`${texts.t('Value in file')}: ${isolatedName(value)}`}
          </Text>
        ) : null}
      </View>
    </View>
  )
}
