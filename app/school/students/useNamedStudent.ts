import {useEffect, useState} from 'react'
import {findStudentName} from '#/school/students/findStudent'
import type {OfStudent} from '#/school/students/records'

/** A page's student, with the name: a notification opens the page without it. */
export function useNamedStudent(student: OfStudent): OfStudent {
  const {studentUserId, studentName} = student
  const [found, setFound] = useState(student)
  useEffect(() => {
    // The page can do without the name.
    if (!studentName) findStudentName({studentUserId}).then(setFound, () => {})
  }, [])
  return found
}
