/*
 * Puts the product cells together as the screens do: a picture, facts and quantities go into the
 * slots of one row. Each state is a component that passes `tell` to its quantity samples, and
 * where the picture and facts can be pressed both report 'open'. Comparing them shows how the same
 * row copes with missing prices, locked amounts and extra content.
 */
import { StyleSheet, Text } from 'react-native';

import { AddItemNote } from '#/components/products/AddItemNote';
import { TextField } from '#/components/fields/TextField';
import { PriceLine, ProductFacts, ProductPicture, ProductRow } from '#/components/products/ProductCells';
import { textSize } from '#/foundation/theme';

import { longName, marks, milk, milkPicture, SampleQuantity, withIcons } from '../productSamples';
import type { Page, State } from '../show';

// A product as each kind of screen shows it.

const OrderGuide: State = ({ tell }) => (
  <ProductRow
    picture={
      <ProductPicture uri={milkPicture} badges={[{ text: 'In The Cart' }]} onPress={() => tell('open')} />
    }
    facts={
      <ProductFacts
        {...milk}
        facts={withIcons}
        marks={marks}
        notes={['Last ordered 3 CS on 05/01/2026']}
        onPress={() => tell('open')}
      />
    }
    quantities={
      <>
        <SampleQuantity
          {...{ field: 'counter', start: 3, each: 24.5, tell }}
          price={<PriceLine price="$24.50" unit="CS" rebate="Rebate $1.00/CS" />}
        />
        <SampleQuantity
          {...{ field: 'counter', name: 'Milk, each', each: 6.4, tell }}
          price={<PriceLine price="$6.40" unit="EA" />}
        />
      </>
    }
  />
);

/**
 * The hardest case for the layout: the longest name, icons, no picture and 'N/A' for the price
 * must still leave room for the round quantity field.
 */
const ListItem: State = ({ tell }) => (
  <ProductRow
    picture={<ProductPicture uri={null} onPress={() => tell('open')} />}
    facts={
      <ProductFacts
        {...milk}
        name={longName}
        facts={withIcons}
        notes={['Default Qty: 2 CS']}
        onPress={() => tell('open')}
      />
    }
    quantities={
      <SampleQuantity
        {...{ field: 'circle', name: 'Salmon, case', start: 2, tell }}
        price={<PriceLine price={null} missing="N/A" />}
      />
    }
  />
);

/**
 * A sent order: the quantity is locked, the note is disabled and neither picture nor facts take a
 * press. The note is passed as a child, apart from the three slots.
 */
const Order: State = ({ tell }) => (
  <ProductRow
    picture={<ProductPicture uri={milkPicture} badges={[{ text: 'Back ordered', tone: 'plain' }]} />}
    facts={<ProductFacts {...milk} notes={['Qty Confirmed: 2 CS and 1 EA']} />}
    quantities={
      <SampleQuantity
        {...{ field: 'circle', start: 2, each: 24.5, locked: true, tell }}
        price={<PriceLine price="$24.50" unit="cs" />}
      />
    }
  >
    <AddItemNote data="Leave at the back door" disable />
  </ProductRow>
);

/**
 * No price line and no `each`, so the quantity stands alone in its slot.
 */
const Validation: State = ({ tell }) => (
  <ProductRow
    picture={<ProductPicture uri={milkPicture} />}
    facts={<ProductFacts {...milk} />}
    quantities={<SampleQuantity {...{ field: 'counter', start: 40, tell }} />}
  />
);

/**
 * The price slot takes any element; here a text field with the unit at its end replaces the price
 * line, so amount and price sit together as two inputs.
 */
const Receipt: State = ({ tell }) => (
  <ProductRow
    picture={<ProductPicture uri={milkPicture} badges={[{ text: 'Partially Rejected', tone: 'warning' }]} />}
    facts={<ProductFacts {...milk} notes={['Delivery Date 05/01/2026', 'Qty Ordered: 4 CS']} />}
    quantities={
      <SampleQuantity
        {...{ field: 'circle', start: 4, each: 24.5, tell }}
        price={
          <TextField
            aria-label="Milk, case, price"
            value="$24.50"
            trail={<Text style={styles.unit}>CS</Text>}
          />
        }
      />
    }
  />
);

/**
 * There is no `start`, so the placeholder 'Lbs' can show in the empty field. The picture's address
 * cannot resolve, which brings up the failed-picture look inside a full row.
 */
const Inventory: State = ({ tell }) => (
  <ProductRow
    picture={<ProductPicture uri="https://example.invalid/gone.png" />}
    facts={<ProductFacts {...milk} marks={marks} notes={['Previous Qty: 12 CS   3 EA']} />}
    quantities={
      <SampleQuantity
        {...{ field: 'counter', each: 8.2, placeholder: 'Lbs', tell }}
        price={<PriceLine price="$8.20" unit="Weight" />}
      />
    }
  />
);

/**
 * The unit inside the receipt's price field, kept off its right edge.
 */
const styles = StyleSheet.create({ unit: { paddingRight: 8, fontSize: textSize(13) } });

/**
 * Wide, because a row needs the room for its three slots side by side.
 */
const page: Page = {
  wide: true,
  states: {
    'in an order guide': OrderGuide,
    'on a list: the longest name, no price, no picture': ListItem,
    'in an order, locked': Order,
    'in a validation, without a price': Validation,
    'on a receipt': Receipt,
    'in the inventory, by weight, its picture gone': Inventory,
  },
};
export default page;
