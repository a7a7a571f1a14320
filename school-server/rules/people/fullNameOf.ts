import type {User} from '../../service/schema.generated'

export const fullNameOf = ({first_name, last_name}: Pick<User, 'first_name' | 'last_name'>): string =>
  [first_name, last_name].filter(Boolean).join(' ')

export const byName = (one: User, other: User): number =>
  fullNameOf(one).localeCompare(fullNameOf(other), 'ar')
