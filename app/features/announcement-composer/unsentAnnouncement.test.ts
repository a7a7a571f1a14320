import {expect, test} from 'vitest'
import '#/platform/testBrowser'
import {initialComposerState} from '#/features/announcement-composer/composerState'
import {forgetUnsent, keepUnsent, takeUnsent} from '#/features/announcement-composer/unsentAnnouncement'

test('whoever writes in two schools finds in each what was interrupted there', () => {
  const written = (title: string) => ({draft: {...initialComposerState, title}, body: undefined, files: []})
  keepUnsent('teacher', written('Bring a ruler'))
  keepUnsent('supervisor', written('The bus is late'))
  forgetUnsent('supervisor')
  expect(takeUnsent('teacher')?.draft.title).toBe('Bring a ruler')
  expect(takeUnsent('supervisor')).toBeUndefined()
})
