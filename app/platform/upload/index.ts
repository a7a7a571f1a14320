import {File} from 'expo-file-system'
import type {SendFile} from '#/platform/upload/sendFile'

export const sendFile: SendFile = ({address, file, mimeType, onProgress, signal}) =>
  new File(file.uri).upload(address, {
    httpMethod: 'PUT',
    headers: {'Content-Type': mimeType},
    onProgress: ({bytesSent}) => onProgress(bytesSent),
    signal,
  })
