/*
 * Shows the refused-products hook with two sample rows.
 */
import { Button } from '#/components/controls/Button';
import { useRefusedProducts } from '#/components/products/RefusedProducts';

import { refusedProducts } from '../refusedProducts';
import type { Page } from '../show';

/**
 * `show` takes the rows at the press, and `element` has to be in the tree to display them.
 */
function Host() {
  const { show, element } = useRefusedProducts();
  return (
    <>
      <Button buttonText="Open" onButtonPress={() => show(refusedProducts(2))} />
      {element}
    </>
  );
}

export default { states: { 'two products': Host } } satisfies Page;
