import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'

/** The server tells everybody but whoever has made a change: the pages behind this one hear of it here. */
export const tellOwnNews = (category: string): void => service(RealtimeService).categories.emit(category)
