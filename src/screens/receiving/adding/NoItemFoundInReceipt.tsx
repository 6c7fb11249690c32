/*
 * Picks one of three dialogs for a scanned code. A known product leads to a yes or no question
 * about adding it. Without one, the user chooses among the options that their rights allow, or
 * just reads a message when there are none.
 */
import { useState } from 'react';
import { Text } from 'react-native';

import type { CatalogProduct } from '#/api/products';
import { RadioGroup } from '#/components/controls/RadioGroup';
import { ConfirmBox, Dialog, dialogTexts } from '#/components/layers/Dialog';
import { useRights } from '#/session/rights';
import { translate } from '#/texts';

/** 0 suggests the barcode for a catalog product, 1 adds an off-catalog item. */
type Option = 0 | 1;

type NoItemFoundInReceiptProps = {
  /** The one product of the code, which is not on the receipt; null when the code has none. */
  productItem: CatalogProduct | null;
  onPressCross: () => void;
  onYesPress: (product: CatalogProduct) => void;
  onContinuePress: (option: Option) => void;
};

/** What can be done about a barcode that has no line on the receipt. */
export function NoItemFoundInReceipt(props: NoItemFoundInReceiptProps) {
  const { productItem, onPressCross, onYesPress, onContinuePress } = props;
  const may = useRights();
  // Built anew from the rights on each render, and it may hold no, one or two options.
  const options: { value: Option; label: string }[] = [];
  if (may('VIEW_BAR_CODES')) options.push({ value: 0, label: translate('suggestBarcodeToAddItemtoReceipt') });
  // Needs both rights; having one of them does not bring up the option.
  if (may('MANAGE_INVENTORY_LIST') && may('VIEW_INVENTORY_LIST'))
    options.push({ value: 1, label: translate('addOffCatalogItemtoReceipt') });
  // A sole option starts out chosen, so Continue works at once; with two, the user has to pick.
  // This is decided on the first render and is not repeated if the rights change later.
  const [chosen, setChosen] = useState(options.length === 1 ? options[0]!.value : null);

  // Comes after the hooks because React needs the same hooks to run in every render, whichever
  // dialog is shown.
  if (productItem)
    return (
      <ConfirmBox
        label={translate('itemNotInReceipt')}
        message={` ${translate('wasNotFoundInTheReceipt')}\n\n${translate('wouldYouLikeToAddit')}`}
        noBtnText="NOCAPS"
        yesBtnText="YESCAPS"
        onPressNo={onPressCross}
        onPressYes={() => onYesPress(productItem)}
      >
        <Text style={dialogTexts.bold}>{productItem.productDescription}</Text>
      </ConfirmBox>
    );

  if (options.length === 0)
    return (
      <Dialog title={translate('itemNotFound')} onClose={onPressCross}>
        <Text style={dialogTexts.message}>{translate('scannedItemNotFoundAddFromCreateReceipt')}</Text>
      </Dialog>
    );

  const buttons = [
    { text: translate('CANCELCAPS'), outlined: true, onPress: onPressCross },
    {
      text: translate('continue').toUpperCase(),
      disabled: chosen === null,
      // Option 0 is a valid choice, hence the comparison with null.
      onPress: () => chosen !== null && onContinuePress(chosen),
    },
  ];
  return (
    <Dialog title={translate('noItemResultRetuned')} onClose={onPressCross} buttons={buttons} width={440}>
      <Text style={dialogTexts.message}>{translate('pleaseChooseOptionBelowToContinue')}</Text>
      <RadioGroup isColumn options={options} selected={chosen} onSelect={setChosen} />
    </Dialog>
  );
}
