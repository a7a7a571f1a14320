import type {TextKey, Texts} from '#/shell/texts/Texts'

const labels: {readonly [role: string]: TextKey} = {
  GENERAL_SUPERVISOR: 'General supervisor',
  SUPERVISOR: 'Supervisor',
  TEACHER: 'Teacher',
  PARENT: 'Parent',
  STUDENT: 'Student',
  DRIVER: 'Driver',
}

/** The label of a role; another word stays as it came. */
export function userRoleLabel(role: string, texts: Texts): string {
  const label = labels[role]
  return label ? texts.t(label) : role
}
