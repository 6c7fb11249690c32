import { StyleSheet, Text } from 'react-native';

import { FONT_FAMILY } from '#/foundation/theme';

/** What was searched for, at the end of a sentence. Stands inside a `Text`. */
export const Quoted = ({ text }: { text: string }) => <Text style={styles.bold}>{` "${text}"`}</Text>;

const styles = StyleSheet.create({ bold: { fontFamily: FONT_FAMILY.LatoBold } });
