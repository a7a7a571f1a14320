import type {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {scanEntry, scanStudentName, scanWarningText} from '#/features/cards/scanLog'
import {showCardScanSheet} from '#/features/cards/showCardScanSheet'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** The students hold their cards to the phone as they get on, or off; the server knows which. */
export const openTripCardScan = (page: PageScope, trip: BusTripCubit): Promise<unknown> =>
  showCardScanSheet(page, {
    title: translate('Scan cards'),
    onScan: async ({tagId}) => {
      const scan = await trip.recordCardScan(tagId)
      const done = translate(scan.event_type === 'ALIGHTED' ? 'Reached home' : 'Boarded')
      const title = [scanStudentName(scan), done].filter(Boolean).join(' · ')
      return scanEntry(scan, {title, detail: scanWarningText(scan)})
    },
  })
