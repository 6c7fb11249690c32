/*
 * Draws the tablet screen of an order by filling the slots of TabOrderFrame from useOrderDetails.
 * Images open in place: a press on a line or in the summary stores them with their type, and the
 * viewer stands in the aside slot until its close sets the state back to null. The summary chip
 * keeps an open flag of its own for its popover. Lines go to the frame unfiltered, together with
 * the search and the filter.
 */
import { useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import type { RejectionImageKind } from '#/api/orders';
import type { RejectionImage } from '#/api/receipts';
import { Button } from '#/components/controls/Button';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { LoadFailed } from '#/components/controls/EmptyView';
import { PillTabs } from '#/components/controls/PillTabs';
import { PopOver } from '#/components/layers/PopOver';
import { TabOrderFrame } from '#/components/orders/TabOrderFrame';
import { ViewImages } from '#/components/orders/ViewImages';
import { useGoBack } from '#/components/useGoBack';
import { useStableCallback } from '#/foundation/atom';
import { StringConstant } from '#/foundation/codes';
import { images } from '#/foundation/images';
import { colors, heightScale, normalize, textBold, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { StatusChip } from '../summaries/StatusChip';
import { SummaryPane } from '../summaries/SummaryPane';
import { ReceiptInProgress } from './ReceiptInProgress';
import { hasOrder, offersReorder } from './stages';
import { TabHistoryLine } from './TabHistoryLine';
import { Details, useOrderDetails } from './useOrderDetails';

/**
 * Images and type are kept as one value, so the viewer cannot get the images of one source with
 * the type of the other.
 */
type Photographs = { data: readonly RejectionImage[]; type: RejectionImageKind };

/** One earlier order on tablets. */
export function TabOrderDetails() {
  const details = useOrderDetails();
  const { row, stage, lines, askedAt, reorderLine } = details;
  const goBack = useGoBack();
  // Null means that no viewer is shown. Opening other images replaces the value, so there is at
  // most one viewer.
  const [photographs, setPhotographs] = useState<Photographs | null>(null);
  // For the images of a single line. Those of the summary are stored by the handler given to it
  // below, under rejectedAllImage.
  const onImages = useStableCallback((data: readonly RejectionImage[]) =>
    setPhotographs({ data, type: StringConstant.itemRejectedImage }),
  );
  // Without a stage the lines are drawn as at the order stage, so the cards need no case for a
  // missing kind.
  const kind = stage?.kind ?? 'ORDER';
  const orderedAt = details.summary?.orderCreatedDate;
  // The empty slot is chosen in order. If lines are loaded it stays undefined, which leaves a
  // search without hits to the frame. After that a failure offers a retry, and only then does a
  // receipt in progress show its notice, so a failed load is not mistaken for an unfinished
  // receipt.
  return (
    <TabOrderFrame
      poNumber={row.poNumber}
      subtitle={hasOrder(row) ? `${translate('tracking')}# ${row.trackingNumber}` : undefined}
      lines={lines}
      keyOf={({ key }) => key}
      renderLine={(line, index) => (
        <TabHistoryLine
          line={line}
          row={index}
          onReorder={reorderLine}
          {...{ kind, askedAt, orderedAt, onImages }}
        />
      )}
      busy={details.busy}
      search={details.search}
      filter={details.filter}
      onBack={goBack}
      besideTitle={
        <Summary
          details={details}
          onImages={(data) => setPhotographs({ data, type: StringConstant.rejectedAllImage })}
        />
      }
      action={<Action details={details} />}
      tabs={<PillTabs {...details.tabs} color={colors.black} />}
      empty={
        lines.length > 0 ? undefined : details.failed ? (
          <LoadFailed onRetry={details.reload} />
        ) : stage?.inProgress ? (
          <ReceiptInProgress />
        ) : undefined
      }
      aside={
        photographs && (
          <ViewImages
            imageData={photographs.data}
            unitID={details.unitId}
            fromImage={photographs.type}
            close={() => setPhotographs(null)}
          />
        )
      }
    >
      {details.refused.element}
    </TabOrderFrame>
  );
}

function Action({ details }: { details: Details }) {
  // Comes before the test of the stage, so a receipt that can be continued takes the place of
  // reordering.
  if (details.canContinueReceipt)
    return (
      <Button buttonText={translate('continueCreatingReceipt')} onButtonPress={details.continueReceipt} />
    );
  // The kind is passed without the ORDER default that the lines get, so offersReorder sees
  // undefined while there is no stage.
  if (!offersReorder(details.stage?.kind)) return null;
  // A single orderable line enables the button: 1 out of 10 is enough. With no lines some() gives
  // false, so it is also disabled on an empty list.
  return (
    <Button
      buttonText={translate('reorderAll')}
      disabled={!details.lines.some(({ orderable }) => orderable)}
      onButtonPress={details.reorderAll}
    />
  );
}

type SummaryProps = { details: Details; onImages: (images: readonly RejectionImage[]) => void };

/** The status chip, which opens the figures of the stage. */
function Summary({ details, onImages }: SummaryProps) {
  const { chipStatus } = details;
  // The popover takes its position from this view, so the ref has to stay on the chip, which
  // remains mounted while the popover is open.
  const chip = useRef<View>(null);
  const [showDropDown, setShowDropDown] = useState(false);
  const close = () => setShowDropDown(false);
  // A press on the chip only opens; closing goes through close, from the popover, its button or a
  // press on images. The status name may be missing, in which case the accessible name has just
  // the word for details.
  return (
    <>
      <Pressable
        ref={chip}
        role="button"
        aria-label={`${translate('details')} ${chipStatus.orderStatusName?.toUpperCase() ?? ''}`}
        aria-expanded={showDropDown}
        onPress={() => setShowDropDown(true)}
        style={styles.chip}
      >
        <StatusChip status={chipStatus} />
        <DecorativeImage source={images.RightArrow} style={styles.arrow} />
      </Pressable>
      {showDropDown && (
        <PopOver
          name={translate('details')}
          anchor={chip}
          edge="left"
          width={widthScale(368)}
          onClose={close}
        >
          <View style={styles.head}>
            <Text role="heading" style={styles.title}>
              {getDropDownLabelAndValue(details)}
            </Text>
            <StatusChip status={chipStatus} compact />
            <IconButton
              picture="Close"
              name={a11yLabel('close')}
              size={18}
              onPress={close}
              style={styles.close}
            />
          </View>
          <ScrollView tabIndex={0} style={styles.pane}>
            <SummaryPane
              rows={details.paneRows}
              onImages={(data) => {
                // Nothing else resets the flag on this path. Without this call the popover would
                // stay open together with the viewer that onImages brings up.
                close();
                onImages(data);
              }}
            />
          </ScrollView>
        </PopOver>
      )}
    </>
  );
}

/**
 * Heads the popover with the PO number, else the tracking number, else a general text. The
 * tracking number is read from the summary and not from the row, as the subtitle does, so without
 * a summary the general text appears even if the row has a number.
 */
function getDropDownLabelAndValue({ row, summary }: Details): string {
  if (row.poNumber) return `${translate('PO')} # ${row.poNumber}`;
  return summary?.trackingNumber
    ? `${translate('tracking')} # ${summary.trackingNumber}`
    : translate('orderDetails');
}

/**
 * The height limit sits on the pane alone, so long figures scroll while the heading and the close
 * button stay in view. The automatic margin pushes that button to the far end however short the
 * title is.
 */
const styles = StyleSheet.create({
  chip: { minHeight: TOUCH_TARGET, flexDirection: 'row', alignItems: 'center', gap: 8, paddingRight: 12 },
  arrow: { width: normalize(12), height: normalize(12), resizeMode: 'contain', tintColor: colors.blackShade },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: normalize(12),
    borderBottomWidth: 1,
    borderBottomColor: colors.rule,
  },
  title: { flexShrink: 1, ...textBold(16) },
  close: { marginLeft: 'auto' },
  pane: { maxHeight: heightScale(400) },
});
