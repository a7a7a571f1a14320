import {File} from 'expo-file-system'
import type {MakeVideoStill} from '#/platform/video-still/makeVideoStill'

export const makeVideoStill: MakeVideoStill = async video => {
  const {createVideoThumbnail} = await import('react-native-compressor')
  const {path} = await createVideoThumbnail(video.uri)
  const still = new File(path.startsWith('file:') ? path : `file://${path}`)
  try {
    return await still.bytes()
  } finally {
    still.delete()
  }
}
