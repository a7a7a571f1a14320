import type {School} from '../service/School'
import {drawPicture} from './drawPicture'

/** Adds a picture to the school's files and answers its id. */
export function addPhoto(school: School, number: number, [width, height] = [640, 480]): string {
  const mime_type = 'image/png'
  const {id} = school.File.add({filename: `photo-${number}.png`, mime_type})
  school.service.files.writeLater(`${id}.standard`, {
    mimeType: mime_type,
    draw: () => drawPicture(number, width, height),
  })
  return id
}
