import {useEffect} from 'react'
import {StudentNumbersCubit} from '#/school/students/StudentNumbersCubit'
import {sharedNames} from '#/school/students/sharedNames'
import {studentNameOf} from '#/session/studentNameOf'
import {useHolder, useHolderState} from '#/state/useHolder'

type RecordOfStudent = Parameters<typeof studentNameOf>[0]

/** The numbers of those students in a list who share their name with another one. */
export function useNumbersOfNamesakes(
  records: readonly RecordOfStudent[],
): (record: RecordOfStudent) => string | undefined {
  const holder = useHolder(StudentNumbersCubit)
  const {numbers} = useHolderState(holder)
  const shared = sharedNames(records.map(one => ({id: one.student_user_id, name: studentNameOf(one)})))
  const names = [...shared]
  useEffect(() => void holder.lookUp(names), [names.join('\n')])
  return record =>
    shared.has(studentNameOf(record)) ? (numbers.get(record.student_user_id) ?? undefined) : undefined
}
