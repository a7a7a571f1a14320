import {equalRecords} from '#/api/equalRecords'
import type {JsonObject} from '#/api/Operation'
import {readReply} from '#/api/readReply'
import {sampleReply} from '#/api/sampleReply'
import {type StudentList, studentList} from '#/school/students/operations.generated'

/** Milliseconds for a list of a thousand students with all their fields. */
export function benchApi() {
  const text = writeStudents(1000)
  const read = () => readReply(studentList, JSON.parse(text))
  return {
    'JSON.parse': measure(() => text, JSON.parse),
    'checking what was parsed': measure(
      () => JSON.parse(text),
      data => readReply(studentList, data),
    ),
    'reading: both together': measure(() => undefined, read),
    'comparing with an equal list': measure(
      () => [read(), read()] as const,
      ([one, other]) => equalRecords<StudentList>(studentList.reply, one, other),
    ),
  }
}

function writeStudents(count: number): string {
  const reply = sampleReply(studentList) as {studentList: {items: JsonObject[]}}
  const student = JSON.stringify(reply.studentList.items[0])
  const items = Array.from({length: count}, (_, index) =>
    JSON.parse(student.replaceAll('"text"', `"a text of student ${index}"`)),
  )
  return JSON.stringify({...reply, studentList: {...reply.studentList, items}})
}

/** The median of many runs. */
function measure<Given>(prepare: () => Given, run: (given: Given) => unknown): number {
  const times = Array.from({length: 61}, () => {
    const given = prepare()
    const start = performance.now()
    run(given)
    return performance.now() - start
  })
  return times.sort((a, b) => a - b)[30]!
}
