import {expect, test} from 'vitest'
import {readTable} from './readTable'

/** A workbook whose only sheet has these rows. */
function workbookWith(rows: string): Buffer {
  const parts = {
    'xl/workbook.xml': '<sheet r:id="one"/>',
    'xl/_rels/workbook.xml.rels': '<Relationship Id="one" Target="sheet.xml"/>',
    'xl/sheet.xml': rows,
  }
  const files: Buffer[] = []
  const directory: Buffer[] = []
  for (const [name, content] of Object.entries(parts)) {
    const [file, entry] = [Buffer.alloc(30), Buffer.alloc(46)]
    file.write('PK\x03\x04')
    file.writeUInt16LE(name.length, 26)
    entry.writeUInt32LE(content.length, 20)
    entry.writeUInt16LE(name.length, 28)
    entry.writeUInt32LE(Buffer.concat(files).length, 42)
    files.push(file, Buffer.from(name + content))
    directory.push(entry, Buffer.from(name))
  }
  const end = Buffer.alloc(22)
  end.write('PK\x05\x06')
  end.writeUInt16LE(directory.length / 2, 10)
  end.writeUInt32LE(Buffer.concat(files).length, 16)
  return Buffer.concat([...files, ...directory, end])
}

test('a class that stands in one high cell is that of every student beside it', () => {
  const cell = (place: string, text: string) => `<c r="${place}" t="str"><v>${text}</v></c>`
  const rows = [
    `<row r="1">${cell('A1', 'Students')}</row>`,
    `<row r="2">${cell('A2', 'Sara')}${cell('B2', 'Grade 1')}</row>`,
    `<row r="3">${cell('A3', 'Omar')}</row>`,
    `<row r="4"><c r="A4"/></row>`,
    `<row r="5">${cell('A5', 'Lina')}</row>`,
  ]
  const merged = '<mergeCell ref="A1:B1"/><mergeCell ref="B2:B4"/>'
  expect(readTable(workbookWith(rows.join('') + merged))).toEqual([
    ['Students'],
    ['Sara', 'Grade 1'],
    ['Omar', 'Grade 1'],
    [''],
    ['Lina'],
  ])
})

test('a cell far away takes no memory for all that lies before it', () => {
  const row = '<row r="1"><c r="A1"><v>7</v></c><c r="ZZZZZZ1" s="1"/></row>'
  expect(readTable(workbookWith(row))).toEqual([['7']])
  const far = '<row r="300000000"><c r="A300000000"><v>7</v></c></row>'
  expect(() => readTable(workbookWith(row + far))).toThrow('so long')
})

test('a number reads as its user sees it, not with what was lost in reckoning', () => {
  const row = '<row r="1"><c r="A1"><v>234567.80000000002</v></c></row>'
  expect(readTable(workbookWith(row))).toEqual([['234567.8']])
})
