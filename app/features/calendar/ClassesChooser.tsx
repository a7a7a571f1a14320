import {View} from 'react-native'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import type {ShownClasses} from '#/features/calendar/useShownClasses'
import {doorIcon} from '#/icons/doorIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'

/** Chooses the section whose lessons the calendar shows. */
export function ClassesChooser({classes}: {classes: ShownClasses}) {
  const {t} = useTexts()
  const {isTeacher, areOwn, showOwn, section, pickSection, mayBeSeen} = classes
  if (!mayBeSeen) return null
  return (
    <View style={stacked.small}>
      {isTeacher ? (
        <SegmentedChoice
          label={t('Classes for this day')}
          options={[
            {value: true, label: t('calendar.mode.mine')},
            {value: false, label: t('calendar.mode.section')},
          ]}
          value={areOwn}
          onChange={showOwn}
        />
      ) : null}
      {areOwn ? null : (
        <SelectionField
          icon={doorIcon}
          hint={t('Select Section')}
          value={section?.label}
          onPress={() => void pickSection()}
        />
      )}
    </View>
  )
}
