import { useEffect, useState } from 'react';
import { Keyboard, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '#/components/controls/Button';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { Pill } from '#/components/controls/Pill';
import { PlainPicture } from '#/components/controls/PlainPicture';
import { Header } from '#/components/frames/Header';
import { InProgressChip } from '#/components/frames/TabHeader';
import { SearchBarNew } from '#/components/search/SearchField';
import { colors, normalize, textBold, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

import { ChargesForm } from './ChargesForm';
import { EditorTabs } from './EditorTabs';
import { LineList } from './LineList';
import { ReceiptInformation } from './totals/Figures';
import { Editor, useReceipt } from './useReceipt';

/** The receipt editor on phones. */
export function CreateReceipt() {
  const editor = useReceipt();
  const { receipt, actions } = editor;
  return (
    <View style={styles.page}>
      <Header
        headerText={editor.title}
        showBack
        goBack={editor.goBack}
        showReceiptIcons={editor.mayManage}
        onPressDelete={actions.deleteReceipt}
        showEditIcon={!receipt.orderId}
        onPressEdit={editor.openEditForm}
        onPressPlus={editor.addItems}
      />
      <EditorTabs receipt={receipt} />
      <LineList
        receipt={receipt}
        actions={actions}
        header={<AboveLines editor={editor} />}
        instead={editor.tab === 'charges' ? <ChargesForm receipt={receipt} /> : undefined}
      />
      <BottomBar editor={editor} />
      {editor.element}
    </View>
  );
}

function AboveLines({ editor }: { editor: Editor }) {
  const [isOpen, setOpen] = useState(false);
  const canSort = editor.lineCount > 1;
  return (
    <View>
      <View style={styles.details}>
        <View style={styles.row}>
          <Pressable
            role="button"
            aria-expanded={isOpen}
            onPress={() => setOpen(!isOpen)}
            style={styles.toggle}
          >
            <PlainPicture picture={isOpen ? 'UpArrow' : 'DownArrow'} edge={normalize(16)} />
            <Text style={styles.title}>{translate('details')}</Text>
          </Pressable>
          <InProgressChip />
        </View>
        {isOpen && <ReceiptInformation receipt={editor.receipt} />}
      </View>
      <Pressable role="button" disabled={!canSort} onPress={editor.openSort} style={styles.sort}>
        <Text style={[styles.sortText, !canSort && styles.dimmed]}>{editor.sortText}</Text>
      </Pressable>
      {editor.tab === 'items' && (
        <View style={[styles.row, styles.search]}>
          <View style={styles.listTitle}>
            <Text role="heading" style={styles.title}>
              {translate('itemList')}
            </Text>
            <Pill>{String(editor.lineCount)}</Pill>
          </View>
          <SearchBarNew
            search={editor.search}
            onPressScan={editor.openScanner}
            autoFocus={!editor.search.text}
            openStyle={styles.searchField}
          />
        </View>
      )}
    </View>
  );
}

function BottomBar({ editor }: { editor: Editor }) {
  const { bottom } = useSafeAreaInsets();
  const [isKeyboardOpened, setKeyboardOpened] = useState(false);
  useEffect(() => {
    const listeners = [
      Keyboard.addListener('keyboardDidShow', () => setKeyboardOpened(true)),
      Keyboard.addListener('keyboardDidHide', () => setKeyboardOpened(false)),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, []);

  if (isKeyboardOpened) return null;
  return (
    <View style={[styles.bottomBar, { paddingBottom: bottom + 10 }]}>
      <Button
        buttonText={translate('rejectAll')}
        disabled={!editor.canRejectAll}
        disabledColor={colors.lightYellow}
        onButtonPress={editor.actions.rejectAll}
        filledButtonStyle={[styles.button, styles.reject]}
        filledbuttonText={styles.rejectText}
        disabledEmptyButtonStyle={styles.dimmed}
      />
      <Button
        buttonText={translate('closeReceipt')}
        disabled={!editor.canClose}
        onButtonPress={editor.actions.close}
        filledButtonStyle={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  details: { borderBottomWidth: 1, borderBottomColor: colors.grayScale1, backgroundColor: colors.offWhite },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
  },
  toggle: { flex: 1, minHeight: TOUCH_TARGET, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: textBold(15),
  sort: { minHeight: TOUCH_TARGET, alignSelf: 'flex-start', justifyContent: 'center', paddingHorizontal: 16 },
  sortText: { ...textBold(13, colors.seaGreen), textDecorationLine: 'underline' },
  dimmed: { opacity: 0.5 },
  search: { minHeight: TOUCH_TARGET + 10, flexWrap: 'wrap', rowGap: 4, paddingBottom: 8 },
  /** Beside a long title it moves to a line of its own. */
  searchField: { flexGrow: 1, flexBasis: textSize(180) },
  listTitle: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  bottomBar: {
    flexDirection: 'row',
    gap: 12,
    paddingTop: 10,
    paddingHorizontal: 16,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
  },
  button: { flex: 1, paddingHorizontal: 6 },
  reject: { backgroundColor: colors.lightYellow },
  rejectText: { color: colors.blackShade },
});
