import {Readable} from 'node:stream'
import type {Rules} from '../../service/Rules'

export const rules: Rules = {
  computed: {
    File: {
      size_bytes: ({id}, {service}) => service.files.find(`${id}.standard`)?.size ?? 0,
      high_size_bytes: ({id}, {service}) => service.files.find(`${id}.high`)?.size ?? null,
    },
  },

  controls: {
    /** Changes a file's bytes, so that a download that goes on finds another file. */
    replaceFile({files}, {file_id, text}: {file_id: string; text: string}) {
      const name = `${file_id}.standard`
      const mimeType = files.find(name)?.mimeType ?? 'text/plain'
      return files.write(name, mimeType, Readable.from(Buffer.from(text), {objectMode: false}))
    },
  },
}
