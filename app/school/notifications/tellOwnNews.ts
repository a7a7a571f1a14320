import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'

/** The server tells everybody of a change but the person who made it: this tells the pages behind the present one. */
export const tellOwnNews = (category: string): void => service(RealtimeService).categories.emit(category)
