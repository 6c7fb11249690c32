import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { TabHeader } from '#/components/frames/TabHeader';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { TabToolBar } from '#/components/frames/TabToolBar';
import { PopOver } from '#/components/layers/PopOver';
import { colors, normalize, screenHeight, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

import { ChargesForm } from './ChargesForm';
import { EditorTabs } from './EditorTabs';
import { LineList } from './LineList';
import { ReceiptInformation, TotalsBar } from './totals/Figures';
import { Editor, useReceipt } from './useReceipt';
import { useReceiptState } from './useReceiptState';

/** The receipt editor on tablets. */
export function TabCreateReceipt() {
  const editor = useReceipt();
  const { receipt, search, tab } = editor;
  // Includes the applied search: the field must not vanish while the user empties it.
  const isSearched = useReceiptState(receipt, (state) => state.query.text !== '') || search.text !== '';
  return (
    <TabletFrame accountHide="action" acknowledge={false}>
      <TitleBar editor={editor} />
      {tab === 'charges' && <TotalsBar receipt={receipt} of="charges" />}
      <View style={styles.box}>
        <EditorTabs receipt={receipt} />
        {tab === 'items' && (editor.lineCount > 0 || isSearched) && (
          <View style={styles.tools}>
            <TabToolBar
              showNewView
              showSortBy
              sortByText={editor.sortText}
              onPressSortBy={editor.openSort}
              search={search}
              showMic
              showScanner
              onPressScan={editor.openScanner}
            />
          </View>
        )}
        {tab === 'items' ? (
          <LineList receipt={receipt} actions={editor.actions} />
        ) : (
          <FieldScrollView insetBottom={false}>
            <ChargesForm receipt={receipt} />
          </FieldScrollView>
        )}
      </View>
      <TotalsBar receipt={receipt} of="totals" />
      {editor.element}
    </TabletFrame>
  );
}

function TitleBar({ editor }: { editor: Editor }) {
  const { receipt, actions } = editor;
  const bar = useRef<View>(null);
  const [showReceiptInfo, setShowReceiptInfo] = useState(false);
  return (
    <View ref={bar} collapsable={false}>
      <TabHeader
        isSecondBar
        hideCartView
        headerText={editor.title}
        showBack
        goBack={editor.goBack}
        showInProgressView
        showReceiptInfo={showReceiptInfo}
        onPressInfoDropdown={() => setShowReceiptInfo(true)}
        showReceiptIcon={editor.mayManage}
        onTrashPress={actions.deleteReceipt}
        showEditIcon={!receipt.orderId}
        onPressEdit={editor.openEditForm}
        onPlusPress={editor.addItems}
        rejectAllDisabled={!editor.canRejectAll}
        onPressRejectAll={actions.rejectAll}
        canCloseReceipt={!editor.canClose} // true disables the button
        onPressMarkAsReceived={actions.close}
      />
      {showReceiptInfo && (
        <PopOver
          name={translate('details')}
          anchor={bar}
          edge="left"
          width={widthScale(414)}
          onClose={() => setShowReceiptInfo(false)}
        >
          <ScrollView tabIndex={0} style={styles.information}>
            <ReceiptInformation receipt={receipt} />
          </ScrollView>
        </PopOver>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flex: 1,
    margin: 12,
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(8),
    overflow: 'hidden',
    backgroundColor: colors.white,
  },
  tools: { paddingHorizontal: 8, paddingVertical: 6 },
  information: { height: screenHeight * 0.55 },
});
