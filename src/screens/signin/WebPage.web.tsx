import { useEffect, useEffectEvent, useRef, useState } from 'react';

import type { WebPageProps } from './WebPage.types';

/** In a browser it is a frame, which reports its address and scrolling only on the app's own origin. */
export function WebPage({ url, title, onLoadEnd, onAddress, onScroll }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [loads, setLoads] = useState(0);
  const scrolled = useEffectEvent((offset: number, height: number) => onScroll?.(offset, height));

  useEffect(() => {
    if (!loads) return;
    const page = ownPage(frame.current);
    // Nobody can tell how far a foreign page is scrolled: it counts as seen whole, or the policy could never be accepted.
    if (!page) return scrolled(0, 0);
    // Not on the window, which turns foreign when the frame moves on, and then refuses the clean-up.
    const { document } = page;
    const { scrollHeight, clientHeight } = document.documentElement;
    const [visit] = page.performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    if (scrollHeight <= clientHeight && !(visit && visit.responseStatus >= 400)) scrolled(0, 0);
    const listener = () => scrolled(page.scrollY, document.documentElement.scrollHeight);
    document.addEventListener('scroll', listener);
    return () => document.removeEventListener('scroll', listener);
  }, [loads]);

  function loaded() {
    setLoads((count) => count + 1);
    onLoadEnd?.();
    const page = ownPage(frame.current);
    if (page) onAddress?.(page.location.href, false);
  }

  // The app's embedder policy blocks a foreign page that lacks the same header, unless its frame is credentialless.
  const isForeign = new URL(url, location.href).origin !== location.origin;
  return (
    <iframe
      {...(isForeign && { credentialless: 'true' })}
      ref={frame}
      src={url}
      title={title}
      onLoad={loaded}
      style={{ flex: 1, border: 0 }}
    />
  );
}

function ownPage(frame: HTMLIFrameElement | null): Window | null {
  try {
    const page = frame?.contentWindow ?? null;
    return page?.location.href ? page : null;
  } catch {
    return null; // another origin
  }
}
