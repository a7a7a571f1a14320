import {showAppSnackbar} from '#/components/floating/snackbar'
import {openLink} from '#/platform/links/openLink'
import {reportError} from '#/shell/crashReporting'
import {settings} from '#/shell/settings'
import {translate} from '#/shell/texts/translate'

/** Opens a page or a letter in another program, or says what to do where there is none. */
export async function openExternalLink(link: string): Promise<void> {
  try {
    await openLink(link)
  } catch (error) {
    reportError(error, 'DrawerWidget.openExternal')
    const text = link.startsWith('mailto:')
      ? translate('about.contactNoMailApp', {email: settings.supportEmail})
      : translate('about.linkNotOpened', {url: link})
    showAppSnackbar(text, 'info', 6000)
  }
}
