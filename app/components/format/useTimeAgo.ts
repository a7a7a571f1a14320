import {formatRelativeTimeText} from '#/components/format/relativeTime'
import {useAsOfNow} from '#/components/format/useNow'
import {useTexts} from '#/shell/texts/useTexts'

/** How long ago an ISO time was. The view redraws when that has changed, so that "Just now" does not stay for ever. */
export function useTimeAgo(time: string): string {
  const texts = useTexts()
  return useAsOfNow(now => formatRelativeTimeText(time, now, texts))
}
