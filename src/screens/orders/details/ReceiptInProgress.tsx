import { EmptyView } from '#/components/controls/EmptyView';
import { translate } from '#/texts';

/** Shown instead of the lines of a receipt that is not closed yet. */
export const ReceiptInProgress = () => (
  <EmptyView
    picture="ReceiptInProgress"
    title={translate('receiptIsCurrentlyInProgress')}
    message={translate('clickButtonToMakeReceiptChanges')}
  />
);
