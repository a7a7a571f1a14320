import {expect, test, vi} from 'vitest'
import {writeVariables} from '#/api/writeVariables'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {announcementAudiencePreview} from '#/features/announcements/operations.generated'
import {post} from '#/features/announcements/testPost'
import type {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'

test('whom an announcement that is there would reach is asked for with its own targets alone', async () => {
  const runGraphQLQuery = vi.fn()
  await new AnnouncementsRepository({runGraphQLQuery} as unknown as GraphQLApiEndpoint).audiencePreview(
    post({target_scope: 'SECTION', target_section_ids: ['5a', '5b']}),
  )
  expect(writeVariables(announcementAudiencePreview, runGraphQLQuery.mock.calls[0]![1])).toEqual({
    input: {target_scope: 'SECTION', target_section_ids: ['5a', '5b']},
  })
})
