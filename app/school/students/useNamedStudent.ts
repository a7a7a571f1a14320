import {useEffect, useState} from 'react'
import {findStudentName} from '#/school/students/findStudent'
import type {OfStudent} from '#/school/students/records'

/** The student whom a page is about, with the name: whoever comes from a notification brings none. */
export function useNamedStudent(student: OfStudent): OfStudent {
  const {studentUserId, studentName} = student
  const [found, setFound] = useState(student)
  useEffect(() => {
    // The page is as good without it.
    if (!studentName) findStudentName({studentUserId}).then(setFound, () => {})
  }, [])
  return found
}
