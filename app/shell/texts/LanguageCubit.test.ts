import {expect, test, vi} from 'vitest'
import {device} from '#/platform/device'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'

test('who starts in English waits for no Arabic texts, and has all texts in the end', async () => {
  vi.spyOn(device, 'languages', 'get').mockReturnValue(['en-GB'])
  const language = new LanguageCubit()
  // As a signed-in person's first page asks for them: at the same time.
  await Promise.all([language.restoreLocaleAndPreload(), language.complete()])
  expect(language.state.language).toBe('en')
  expect(language.state.t('report.attendance.title')).toBe('Attendance report')
})
