import type {Fault} from '../../service/Faults'
import type {Rules} from '../../service/Rules'
import {foundSchool, openFirstYear} from './foundSchool'

/** What tests of every feature need. */
export const rules: Rules = {
  controls: {
    addFault: ({faults}, fault: Fault) => faults.add(fault),

    clearFaults: ({faults}) => faults.clear(),

    /** Stops or resumes the signs of life on event streams. */
    silenceStreams({streams}, {silent = true}: {silent?: boolean}) {
      streams.isSilent = silent
    },

    /** A school in which nothing has been entered, and the account of whoever founded it. */
    foundSchool,
    openFirstYear,

    /** Lets codes, sessions and file addresses expire, and things fall due. */
    moveClock(service, {seconds}: {seconds: number}) {
      service.clock.moveAhead(seconds)
      service.letTimePass()
    },
  },
}
