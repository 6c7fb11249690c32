import { StyleProp, ViewStyle } from 'react-native';

import { IconButton } from '#/components/controls/IconButton';
import { a11yLabel } from '#/texts/labels';

type MoreButtonProps = {
  of: string | null;
  onPress: () => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Opens the menu of the product or level that `of` names. */
export const MoreButton = ({ of, ...props }: MoreButtonProps) => (
  <IconButton picture="HorizontalDots" name={`${of ?? ''}, ${a11yLabel('more')}`} color={null} {...props} />
);
