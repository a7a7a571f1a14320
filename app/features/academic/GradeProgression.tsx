import {View} from 'react-native'
import {CountedHeading} from '#/components/CountedHeading'
import {Icon} from '#/components/Icon'
import {InfoHintRow} from '#/components/InfoHintRow'
import {StatTile} from '#/components/StatTile'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {arrowRightIcon} from '#/icons/arrowRightIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {sparkleIcon} from '#/icons/sparkleIcon'
import {usersIcon} from '#/icons/usersIcon'
import type {RolloverPreview} from '#/school/academic/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Where each grade's students go: first those who move up, then those who leave. */
export function GradeProgression({preview: {grades, graduating_count}}: {preview: RolloverPreview}) {
  const {t} = useTexts()
  const students = grades.reduce((sum, row) => sum + row.student_count, 0)
  const rising = grades.filter(row => row.next_grade)
  const leaving = grades.filter(row => !row.next_grade)
  return (
    <View style={stacked.medium}>
      <View style={columns.medium}>
        <StatTile icon={usersIcon} value={String(students)} label={t('Students')} />
        <StatTile
          icon={graduationCapIcon}
          value={String(graduating_count)}
          label={t('Graduating Students')}
        />
      </View>
      <View style={{marginTop: space.medium}}>
        <CountedHeading title={t('Grade Progression')} count={grades.length} />
      </View>
      <InfoHintRow text={t('rollover.orderHint')} />
      {rising.map(row => (
        <ProgressionCard key={row.grade.id} row={row} />
      ))}
      {rising.length > 0 && leaving.length > 0 ? <Divider /> : null}
      {leaving.map(row => (
        <ProgressionCard key={row.grade.id} row={row} />
      ))}
    </View>
  )
}

function Divider() {
  const colors = useColors()
  const line = <View style={{flex: 1, height: 1, backgroundColor: colors.outline}} />
  return (
    <View style={beside.medium}>
      {line}
      <Text tone="muted">...</Text>
      {line}
    </View>
  )
}

type RolloverGradeRow = RolloverPreview['grades'][number]

function ProgressionCard({row: {grade, next_grade, student_count}}: {row: RolloverGradeRow}) {
  const {t} = useTexts()
  const isLarge = useIsTextLarge()
  const colors = useColors()
  // Where letters are large, the next grade stands below this one.
  const side = isLarge ? {flexGrow: 1} : {flex: 1}
  return (
    <SurfaceCard style={isLarge ? wrapped.medium : beside.medium}>
      <View style={side}>
        <Text weight="bold">{grade.name}</Text>
        <Text variant="caption" tone="muted">
          {t('{count} students', {count: student_count})}
        </Text>
      </View>
      {next_grade ? (
        <>
          <Icon icon={arrowRightIcon} size={20} color={colors.asText(colors.brand)} directional />
          <View style={[side, {alignItems: 'flex-end'}]}>
            <Text weight="bold" align="end">
              {next_grade.name}
            </Text>
            <Text variant="caption" tone="muted" align="end">
              {t('Next Grade')}
            </Text>
          </View>
        </>
      ) : (
        <>
          <Icon icon={graduationCapIcon} size={20} color={colors.asText(colors.amber)} />
          <View style={[side, {alignItems: 'flex-end'}]}>
            <StatusChip label={t('Will Graduate')} color={colors.amber} icon={sparkleIcon} />
          </View>
        </>
      )}
    </SurfaceCard>
  )
}
