import {openSheet} from '#/components/floating/openSheet'
import {PickerSheet} from '#/components/PickerSheet'
import {certificateIcon} from '#/icons/certificateIcon'
import {studentIcon} from '#/icons/studentIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

interface IssueOptions {
  section: {readonly id: string; readonly name: string} | undefined
  termId: string | undefined
}

/** Asks whether one card is to be issued or many, and opens the page for it. */
export async function openIssueSheet(page: PageScope, {section, termId}: IssueOptions): Promise<void> {
  const way = await openSheet<'bulk' | 'one'>(page, close => (
    <PickerSheet
      title={translate('Generate Report Card')}
      icon={certificateIcon}
      options={[
        {
          key: 'bulk',
          icon: usersThreeIcon,
          label: translate('reportCard.issue.section'),
          detail: translate('reportCard.issue.sectionHint'),
          onPick: () => close('bulk'),
        },
        {
          key: 'one',
          icon: studentIcon,
          label: translate('reportCard.issue.student'),
          detail: translate('reportCard.issue.studentHint'),
          onPick: () => close('one'),
        },
      ]}
    />
  ))
  const router = service(Router)
  if (way === 'one') await router.push('/supervisor/generate-report-card', {termId})
  if (way !== 'bulk') return
  const place = {sectionId: section?.id, sectionName: section?.name}
  await router.push('/supervisor/report-cards/bulk', {...place, termId})
}
