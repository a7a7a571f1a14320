import type {Fault} from '../../service/Faults'
import type {Rules} from '../../service/Rules'
import {foundSchool, openFirstYear} from './foundSchool'

/** Controls for the tests of every feature. */
export const rules: Rules = {
  controls: {
    addFault: ({faults}, fault: Fault) => faults.add(fault),

    clearFaults: ({faults}) => faults.clear(),

    /** Stops or resumes the heartbeat of event streams. */
    silenceStreams({streams}, {silent = true}: {silent?: boolean}) {
      streams.isSilent = silent
    },

    foundSchool,
    openFirstYear,

    /** Lets codes, sessions and file addresses expire, and things fall due. */
    moveClock(service, {seconds}: {seconds: number}) {
      service.clock.moveAhead(seconds)
      service.letTimePass()
    },
  },
}
