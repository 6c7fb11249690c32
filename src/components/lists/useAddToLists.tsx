import { useState } from 'react';

import type { ShownProduct } from '#/api/products';
import { isTablet } from '#/foundation/device';

import { Loader } from '../layers/Loader';
import { AddProductToSL } from './AddProductToSL';
import { ListNameForm } from './ListNameForm';
import { TabAddProductToSL } from './TabAddProductToSL';
import { FilingProps, useFiling } from './useFiling';

/** Returns `open(product)`, which lets the user add the product to shopping lists, and an element to render. */
export function useAddToLists(onAddToSLSuccess?: () => void) {
  const [product, setProduct] = useState<ShownProduct | null>(null);
  return {
    open: (chosen: ShownProduct) => setProduct(chosen),
    element: product && (
      <AddToLists data={product} onPressCross={() => setProduct(null)} onAddToSLSuccess={onAddToSLSuccess} />
    ),
  };
}

const Steps = isTablet ? TabAddProductToSL : AddProductToSL;

/** Mounted for each opening, so that responses for an earlier opening are ignored. */
function AddToLists(props: FilingProps) {
  const filing = useFiling(props);
  return (
    <>
      {filing.step === 'newList' ? (
        <ListNameForm onClose={filing.close} onSubmit={filing.create} />
      ) : (
        <Steps filing={filing} />
      )}
      {filing.busy && <Loader />}
    </>
  );
}
