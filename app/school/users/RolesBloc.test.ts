import {expect, test, vi} from 'vitest'
import type {RolesRepository} from '#/school/roles/RolesRepository'
import {RolesBloc} from '#/school/users/RolesBloc'
import type {UsersRepository} from '#/school/users/UsersRepository'
import {AlreadyStaffException, ApiException} from '#/session/AppException'

const holderWith = (users: object, roles: object = {}) =>
  new RolesBloc(users as UsersRepository, roles as RolesRepository)

test.each([
  ['TEACHER', '0912 345 678', undefined],
  ['TEACHER', '0912345679', {id: 'new'}],
  ['TEACHER', '0912345670', {id: 'new', knownAs: {role: 'PARENT'}}],
  ['PARENT', '0912345678', {id: 'new', knownAs: {role: 'DRIVER'}}],
])('a %s with the phone %s can be added: %s', async (role, phone, added) => {
  const createSchoolUser = vi.fn(async () => ({id: 'new'}))
  const known = [
    {role: 'DRIVER', auth: {phone: '+963 912 345 678'}},
    {role: 'PARENT', auth: {phone: '0912345670'}},
    {role: 'DRIVER', auth: null},
  ]
  const listSchoolUsers = async () => ({items: known, total: known.length})
  const holder = holderWith({createSchoolUser, listSchoolUsers})
  const answer = holder.createUser({role: role as 'TEACHER', first_name: 'رنا', last_name: 'النجار', phone})
  if (added) await expect(answer).resolves.toMatchObject(added)
  else await expect(answer).rejects.toThrow(AlreadyStaffException)
  expect(createSchoolUser).toHaveBeenCalledTimes(added ? 1 : 0)
})

test('a password that the server did not change is no success', async () => {
  const holder = holderWith({changeUserPassword: async () => false, deleteSchoolUser: async () => false})
  await expect(holder.changeUserPassword('rana', 'new-password')).rejects.toThrow()
  await expect(holder.deleteUser('rana')).rejects.toThrow()
})

test('one part of the school that is refused does not hold up the others', async () => {
  const given: (string | undefined)[] = []
  const holder = holderWith(
    {},
    {
      listRoles: async () => [{id: 'scope', name: 'Supervisor Scope', is_system: true}],
      assignUserRole: async ({section_id}: {section_id?: string}) => {
        if (section_id === 'b') throw new Error('refused')
        if (section_id === 'held') throw new ApiException('Held already', {code: 'CONFLICT'})
        given.push(section_id)
      },
      listUserRoles: async () => [{role_id: 'scope', section_id: 'held'}],
    },
  )
  await holder.assignUserRole('sami', [{section_id: 'held'}])
  const scopes = ['a', 'b', 'c'].map(section_id => ({section_id}))
  await expect(holder.assignUserRole('sami', scopes)).rejects.toThrow('refused')
  expect(given).toEqual(['a', 'c'])
})

test('two people who change what a role allows do not undo each other', async () => {
  const updateRole = vi.fn(async () => {})
  const listRoles = async () => [{id: 'nurse', permissions: ['STUDENT_VIEW', 'BUS_VIEW']}]
  const holder = holderWith({}, {updateRole, listRoles})
  const [before, permissions] = [
    ['STUDENT_VIEW', 'MARK_VIEW'],
    ['MARK_VIEW', 'GALLERY_VIEW'],
  ] as const
  await holder.updateRole({id: 'nurse', permissions}, before)
  expect(updateRole).toHaveBeenCalledWith({id: 'nurse', permissions: ['BUS_VIEW', 'GALLERY_VIEW']})
})
