import type {Rules} from '../Rules'

export const rules: Rules = {
  computed: {
    File: {
      size_bytes: ({id}, {service}) => service.files.find(`${id}.standard`)?.size ?? 0,
      high_size_bytes: ({id}, {service}) => service.files.find(`${id}.high`)?.size ?? null,
    },
  },
}
