import type {Rules} from '../Rules'
import type {School} from '../School'
import type {Conversation, User} from '../schema.generated'

export const rules: Rules = {
  computed: {
    Conversation: {
      last_message: ({id}, {Message}) => Message.where({conversation_id: id}).at(-1) ?? null,
    },
  },

  /** A few unread messages for those who sign in first. */
  sample({full}) {
    const withRole = (role: User['role']) => full.User.where({role})
    const [owner, head] = withRole('GENERAL_SUPERVISOR')
    const [teacher] = withRole('TEACHER')
    const [parent] = withRole('PARENT')
    addConversation(full, 'DIRECT', head!, owner!, ['صباح الخير، هل وصل كشف الحافلات؟', 'أحتاجه قبل الظهر.'])
    addConversation(full, 'DIRECT', owner!, teacher!, ['شكراً على معرض العلوم، كان رائعاً!'])
    addConversation(full, 'TICKET', parent!, owner!, ['أريد تغيير موقف الحافلة لابني.'])
  },
}

function addConversation(
  school: School,
  kind: Conversation['kind'],
  from: User,
  to: User,
  texts: readonly string[],
) {
  const {id} = school.Conversation.add({
    kind,
    school_id: school.settings.id,
    status: 'OPEN',
    participants: [from, to],
    members: [from, to].map(user => ({user, is_removable: false})),
  })
  for (const body of texts) {
    school.Message.add({
      conversation_id: id,
      sender_user_id: from.id,
      body,
      sender_is_staff: from.role !== 'PARENT',
    })
  }
}
