import {useEffect, useRef} from 'react'
import {View} from 'react-native'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {leadToField} from '#/platform/lead-to-field'
import {useHolder, useHolderState} from '#/state/useHolder'

/** In points: the room below the comment for the message that it was sent. */
const room = 80

/**
 * Scrolls to the comment that was just sent, which may stand far below the part that its writer has read. It belongs
 * over the comment with this `id`; a long list draws that only once its end is near, where one without an `id` leads.
 */
export function SentInSight({id}: {id?: string}) {
  const place = useRef<View>(null)
  const detail = useHolder(NotificationDetailBloc)
  const isWanted = useHolderState(detail, ({sentReplyId: sent}) => (id ? sent === id : sent !== undefined))
  useEffect(() => {
    if (!isWanted) return
    leadToField(null, place.current)
    if (id) detail.noteInSight()
  }, [isWanted, id, detail])
  if (!isWanted) return null
  return <View ref={place} style={{position: 'absolute', top: 0, bottom: -room, pointerEvents: 'none'}} />
}
