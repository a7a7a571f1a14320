import type {Role, UserStatus} from '../service/schema.generated'
import {limitedRole} from './limitedRole'

export const demoPassword = 'school-demo'

interface DemoUser {
  readonly role: Role
  readonly status?: UserStatus
  readonly is_school_owner?: true
  readonly roleName?: string
}

interface DemoAccount {
  readonly phone: string
  readonly email: string
  readonly who: string
  readonly first_name: string
  readonly last_name: string
  readonly isDeactivated?: true
  /** One user in each of the account's schools: the full one, the one with buses only, the new one. */
  readonly full?: DemoUser
  readonly busesOnly?: DemoUser
  readonly fresh?: DemoUser
}

const supervisor = (status: UserStatus) => ({role: 'SUPERVISOR', status}) as const

export const demoAccounts: readonly DemoAccount[] = [
  {
    phone: '0911000001',
    email: 'owner@school.example',
    who: 'owner and general supervisor; also runs the new school, which has no grades yet',
    first_name: 'هدى',
    last_name: 'الخطيب',
    full: {role: 'GENERAL_SUPERVISOR', is_school_owner: true},
    fresh: {role: 'GENERAL_SUPERVISOR', is_school_owner: true},
  },
  {
    phone: '0911000002',
    email: 'general@school.example',
    who: 'general supervisor, not the owner; also in the new school',
    first_name: 'سامر',
    last_name: 'الحلبي',
    full: {role: 'GENERAL_SUPERVISOR'},
    fresh: {role: 'GENERAL_SUPERVISOR'},
  },
  {
    phone: '0911000003',
    email: 'teacher@school.example',
    who: 'teacher of two sections',
    first_name: 'رنا',
    last_name: 'النجار',
    full: {role: 'TEACHER'},
  },
  {
    phone: '0911000004',
    email: 'driver@school.example',
    who: 'driver',
    first_name: 'أبو خالد',
    last_name: 'الحمصي',
    full: {role: 'DRIVER'},
  },
  {
    phone: '0911000005',
    email: 'both@school.example',
    who: 'teacher in the first school, general supervisor in the one with buses only',
    first_name: 'ليلى',
    last_name: 'الصباغ',
    full: {role: 'TEACHER'},
    busesOnly: {role: 'GENERAL_SUPERVISOR', is_school_owner: true},
  },
  {
    phone: '0911000006',
    email: 'parent@school.example',
    who: 'parent',
    first_name: 'مازن',
    last_name: 'العلي',
    full: {role: 'PARENT'},
  },
  {
    phone: '0911000007',
    email: 'pending@school.example',
    who: 'supervisor, awaiting approval',
    first_name: 'دانا',
    last_name: 'القاسم',
    full: supervisor('PENDING_APPROVAL'),
  },
  {
    phone: '0911000008',
    email: 'suspended@school.example',
    who: 'supervisor, suspended',
    first_name: 'وائل',
    last_name: 'الدرويش',
    full: supervisor('SUSPENDED'),
  },
  {
    phone: '0911000009',
    email: 'deactivated@school.example',
    who: 'supervisor, deactivated',
    first_name: 'منى',
    last_name: 'البيطار',
    isDeactivated: true,
    full: supervisor('ACTIVE'),
  },
  {
    phone: '0911000010',
    email: 'invited@school.example',
    who: 'supervisor, invited',
    first_name: 'فراس',
    last_name: 'العمر',
    full: supervisor('INVITED'),
  },
  {
    phone: '0911000011',
    email: 'limited@school.example',
    who: 'supervisor with a limited role',
    first_name: 'هبة',
    last_name: 'الرفاعي',
    full: {role: 'SUPERVISOR', roleName: limitedRole},
  },
  {
    phone: '0911000012',
    email: 'rejected@school.example',
    who: 'supervisor, rejected',
    first_name: 'طارق',
    last_name: 'السيد',
    full: supervisor('REJECTED'),
  },
  {
    phone: '0911000013',
    email: 'admin@school.example',
    who: 'administrator',
    first_name: 'غادة',
    last_name: 'الشيخ',
    full: {role: 'ADMIN'},
  },
  {
    phone: '0911000014',
    email: 'nobody@school.example',
    who: 'no membership',
    first_name: 'نزار',
    last_name: 'العطار',
  },
  {
    phone: '0911000015',
    email: 'newcomer@school.example',
    who: 'teacher in the new school, who teaches nothing yet',
    first_name: 'سلمى',
    last_name: 'الأيوبي',
    fresh: {role: 'TEACHER'},
  },
]
