import type {Rules} from '../Rules'

export const rules: Rules = {
  queries: {
    schoolSettings: ({school}) => school.settings,
  },
}
