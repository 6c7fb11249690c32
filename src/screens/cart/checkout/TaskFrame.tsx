import { ReactNode } from 'react';
import { View } from 'react-native';

import { Header } from '#/components/frames/Header';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { Loader } from '#/components/layers/Loader';
import { isTablet } from '#/foundation/device';

import { look } from '../pieces';

type TaskFrameProps = {
  title: string;
  /** Tablets: the screen that led here. */
  trail?: string;
  /** Phones: the number of orders. */
  orderNum?: number;
  busy: boolean;
  goBack: () => void;
  children: ReactNode;
};

/** The frame around the checkout and the validation results, on phone and tablet. */
export const TaskFrame = ({ title, trail, orderNum, busy, goBack, children }: TaskFrameProps) =>
  isTablet ? (
    <TabletFrame task={{ title, trail, back: goBack }} acknowledge={false} busy={busy}>
      <View style={look.page}>{children}</View>
    </TabletFrame>
  ) : (
    <View style={look.page}>
      <Header headerText={title} orderNum={orderNum} showBack goBack={goBack} />
      {children}
      {busy && <Loader />}
    </View>
  );
