import type {Rules} from '../Rules'
import type {School} from '../School'
import type {Conversation, User} from '../schema.generated'

export const rules: Rules = {
  computed: {
    Conversation: {
      last_message: ({id}, {Message}) => Message.where({conversation_id: id}).at(-1) ?? null,
    },
  },

  controls: {
    /** A parent writes to the school's owner. */
    messageAsParent({schools: [school]}, {body = 'متى يبدأ الاجتماع؟'}: {body?: string}) {
      const ticket = school!.Conversation.where({kind: 'TICKET'})[0]!
      addMessage(school!, ticket, ticket.participants.find(({role}) => role === 'PARENT')!, body)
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
  const conversation = school.Conversation.add({
    kind,
    school_id: school.settings.id,
    status: 'OPEN',
    participants: [from, to],
    members: [from, to].map(user => ({user, is_removable: false})),
  })
  for (const body of texts) addMessage(school, conversation, from, body)
}

/** Everybody in the conversation hears of a message at once. */
function addMessage(school: School, {id, participants}: Conversation, sender: User, body: string) {
  school.Message.add({
    conversation_id: id,
    sender_user_id: sender.id,
    body,
    sender_is_staff: sender.role !== 'PARENT',
  })
  for (const person of participants) school.service.streams.send(`user ${person.id}`, {type: 'MESSAGE_NEW'})
}
