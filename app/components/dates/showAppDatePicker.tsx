import {openDialog} from '#/components/floating/FloatingCubit'
import {DatePicker, type DateRange} from '#/components/dates/DatePicker'
import type {PageScope} from '#/state/useHolder'

/** Lets the user pick a day from a calendar; days are ISO texts. Undefined when the dialog is left. */
export const showAppDatePicker = (page: PageScope, range: DateRange): Promise<string | undefined> =>
  openDialog<string>(page, close => <DatePicker {...range} onPick={close} />)
