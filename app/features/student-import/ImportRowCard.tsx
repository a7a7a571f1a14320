import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {ImportIssueLine} from '#/features/student-import/ImportIssueLine'
import {ImportRowChip} from '#/features/student-import/ImportRowChip'
import {
  importRowDisplayName,
  importRowParents,
  importRowPlacement,
  type StudentImportRowModel,
} from '#/features/student-import/records'
import {showImportRowSheet} from '#/features/student-import/showImportRowSheet'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {usePage} from '#/state/useHolder'

/** One row of the file: its student, and its problems. A tap shows all of its values. */
export function ImportRowCard({row}: {row: StudentImportRowModel}) {
  const {t} = useTexts()
  const page = usePage()
  const [parent] = importRowParents(row)
  const facts = [importRowPlacement(row), parent && isolatedText(parent.phone)].filter(Boolean)
  return (
    <SurfaceCard padding={space.medium} onPress={() => void showImportRowSheet(page, row)}>
      <View style={stacked.tight}>
        <View style={{flexDirection: 'row', alignItems: 'flex-start', gap: space.medium}}>
          <View style={{flex: 1}}>
            <Text variant="caption" tone="muted">
              {t('import.row', {number: row.row_number})}
            </Text>
            <Text weight="bold" numberOfLines={1}>
              {importRowDisplayName(row) || t('Unnamed')}
            </Text>
            {facts.length > 0 ? (
              <Text variant="label" weight="regular" tone="muted">
                {facts.join('  ·  ')}
              </Text>
            ) : null}
          </View>
          <ImportRowChip row={row} />
        </View>
        {row.issues.map(issue => (
          <ImportIssueLine key={issue.id} issue={issue} />
        ))}
      </View>
    </SurfaceCard>
  )
}
