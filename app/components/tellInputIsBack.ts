import {showAppSnackbar} from '#/components/floating/snackbar'
import {translate} from '#/shell/texts/translate'

/** Says that something was entered anew. Where the school may have got it, a second time would be one too many. */
export function tellInputIsBack({mayHaveArrived}: {readonly mayHaveArrived: boolean}): void {
  const isBack = translate('form.inputIsBack')
  if (mayHaveArrived) showAppSnackbar(`${isBack}. ${translate('failure.mayHaveArrived')}`, 'warning')
  else showAppSnackbar(isBack, 'info')
}
