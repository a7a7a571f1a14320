import {expect, test} from 'vitest'
import {mimeTypeForFileName, replaceFileExtension, sanitizeFileName} from '#/school/files/fileNames'

test.each([
  ['REPORT.PDF', 'application/pdf'],
  ['archive.tar.gz', 'application/octet-stream'],
  ['constructor', 'application/octet-stream'],
  ['jpg', 'image/jpeg'],
  ['from a chat.jfif', 'image/jpeg'],
])('%s is %s', (name, mimeType) => {
  expect(mimeTypeForFileName(name)).toBe(mimeType)
})

test.each([
  ['scan.png', 'scan.jpg'],
  ['notes', 'notes.jpg'],
  ['.png', '.png.jpg'],
])('%s becomes %s', (name, renamed) => {
  expect(replaceFileExtension(name, 'jpg')).toBe(renamed)
})

test('a photo that is called after its day keeps its type', () => {
  expect(sanitizeFileName('رحلة 12.5.2026', 'file-7.jpg')).toBe('رحلة 12.5.2026.jpg')
})

test.each([
  [' Term 1: marks ', 'Term 1- marks.xlsx'],
  ['photo.jpeg', 'photo.jpeg'],
  ['../../etc/passwd', '..-..-etc-passwd.xlsx'],
  ['marks\n\0.pdf', 'marks--.pdf'],
  ['..', 'abc123.xlsx'],
  ['  ', 'abc123.xlsx'],
  [`${'ش'.repeat(200)}.pdf`, `${'ش'.repeat(125)}.pdf`],
])('“%s” is saved as “%s”', (name, saved) => {
  expect(sanitizeFileName(name, '/files/abc123.xlsx')).toBe(saved)
})
