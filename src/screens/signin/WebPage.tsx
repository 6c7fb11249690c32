import { useRef } from 'react';
import { WebView } from 'react-native-webview';

import type { WebPageProps } from './WebPage.types';

// Its own scripts may go on writing for a moment after a page has loaded.
const tellWhenWhole = `(() => {
  const tell = () => setTimeout(() => {
    const page = document.scrollingElement;
    if (page.scrollHeight <= page.clientHeight) ReactNativeWebView.postMessage('');
  }, 1000);
  if (document.readyState === 'complete') tell();
  else addEventListener('load', tell);
})(); true`;

/** A page of the web, filling its place. */
export function WebPage({ url, title, onLoadEnd, onAddress, onScroll }: WebPageProps) {
  const isRefused = useRef(false);
  return (
    <WebView
      source={{ uri: url }}
      aria-label={title}
      bounces={false}
      incognito // else the sign-on page still knows a user who has signed out
      onLoadEnd={onLoadEnd}
      onError={() => {}} // else the library logs the address, which may hold a token
      onHttpError={() => void (isRefused.current = true)}
      onNavigationStateChange={(page) => onAddress?.(page.url, page.loading)}
      onScroll={({ nativeEvent }) => onScroll?.(nativeEvent.contentOffset.y, nativeEvent.contentSize.height)}
      {...(onScroll && {
        injectedJavaScript: tellWhenWhole,
        onMessage: () => isRefused.current || onScroll(0, 0),
      })}
    />
  );
}
