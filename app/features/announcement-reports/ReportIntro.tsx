import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface ReportIntroProps {
  icon: IconShape
  summary: string
  /** The labels of the two numbers, such as "Read" and "Not read". */
  labels: readonly [done: string, open: string]
  counts: readonly [done: number, total: number]
  showsOpen: boolean
  onChange: (showsOpen: boolean) => void
  children?: ReactNode
}

/** How many have read or answered, and the choice between them and the others. */
export function ReportIntro({
  icon,
  summary,
  labels,
  counts,
  showsOpen,
  onChange,
  children,
}: ReportIntroProps) {
  const colors = useColors()
  const [done, total] = counts
  const [doneLabel, openLabel] = labels
  return (
    <View style={{gap: space.medium, marginBottom: space.medium}}>
      <SurfaceCard>
        <View style={beside.medium}>
          <Icon icon={icon} color={colors.asText(colors.brand)} />
          <Text weight="bold" grow>
            {summary}
          </Text>
        </View>
        {children}
      </SurfaceCard>
      <SegmentedChoice
        label={summary}
        options={[
          {value: false, label: `${doneLabel} (${done})`},
          // A parent may have answered whose child has left since.
          {value: true, label: `${openLabel} (${Math.max(0, total - done)})`},
        ]}
        value={showsOpen}
        onChange={onChange}
      />
    </View>
  )
}
