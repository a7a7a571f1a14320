import type {DayMark} from '#/features/calendar/dayEvents'
import type {TextKey} from '#/shell/texts/Texts'

/** These colours tie the dots under the days to the legend and to the cards. */
export const markColors: {readonly [mark in DayMark]: string} = {
  holiday: '#E53935',
  schoolDay: '#1AABAA',
  exam: '#F5A623',
  assessment: '#7E57C2',
  announcement: '#1565C0',
}

export const markLabels = {
  holiday: 'Holiday',
  schoolDay: 'School day',
  exam: 'Exam',
  assessment: 'Assessment',
  announcement: 'post.legend',
} as const satisfies {readonly [mark in DayMark]: TextKey}
