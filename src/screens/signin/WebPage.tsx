import { WebView } from 'react-native-webview';

import type { WebPageProps } from './WebPage.types';

/** A page of the web, filling its place. */
export function WebPage({ url, title, onLoadEnd, onAddress, onScroll }: WebPageProps) {
  return (
    <WebView
      source={{ uri: url }}
      aria-label={title}
      bounces={false}
      onLoadEnd={onLoadEnd}
      onError={() => {}} // else the library logs the address, which may hold a token
      onNavigationStateChange={(page) => onAddress?.(page.url, page.loading)}
      onScroll={({ nativeEvent }) => onScroll?.(nativeEvent.contentOffset.y, nativeEvent.contentSize.height)}
    />
  );
}
