import type {TestClient} from '../school-server/testClient'

/** A vote of the teacher for two classes, which somebody has to agree to. */
export async function askTwoClasses(client: TestClient, title: string): Promise<string> {
  const {teacherAssignmentList} = await client.ask(
    'query ($input: TeacherAssignmentListInput!) {teacherAssignmentList(input: $input) {items {section_id}}}',
    {input: {filter: {teacher_user_id: await client.ownId()}}},
  )
  const sections = new Set(teacherAssignmentList.items.map((item: {section_id: string}) => item.section_id))
  const input = {
    title,
    type: 'POLL',
    target_scope: 'SECTION',
    target_section_ids: [...sections].slice(0, 2),
    poll_options: ['البحر', 'الجبل'],
  }
  const create = 'mutation ($input: AnnouncementCreateInput!) {announcementCreate(input: $input) {id}}'
  return (await client.ask(create, {input})).announcementCreate.id
}
