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

test('a cell far away takes no memory for all that lies before it', () => {
  const row = '<row r="1"><c r="A1"><v>7</v></c><c r="ZZZZZZ1" s="1"/></row>'
  expect(readTable(workbookWith(row))).toEqual([['7']])
  const far = '<row r="300000000"><c r="A300000000"><v>7</v></c></row>'
  expect(() => readTable(workbookWith(row + far))).toThrow('so long')
})
