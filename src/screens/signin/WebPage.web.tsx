import { useEffect, useEffectEvent, useRef, useState } from 'react';

import type { WebPageProps } from './WebPage.types';

/** In a browser it is a frame, which tells its address and scrolling only on the app's own origin. */
export function WebPage({ url, title, onLoadEnd, onAddress, onScroll }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [loads, setLoads] = useState(0);
  const scrolled = useEffectEvent(({ scrollY, document }: Window) =>
    onScroll?.(scrollY, document.documentElement.scrollHeight),
  );

  useEffect(() => {
    const page = ownPage(frame.current);
    if (!page) return;
    const listener = () => scrolled(page);
    page.addEventListener('scroll', listener);
    return () => page.removeEventListener('scroll', listener);
  }, [loads]);

  function loaded() {
    setLoads((count) => count + 1);
    onLoadEnd?.();
    const page = ownPage(frame.current);
    if (page) onAddress?.(page.location.href, false);
  }

  return <iframe ref={frame} src={url} title={title} onLoad={loaded} style={{ flex: 1, border: 0 }} />;
}

function ownPage(frame: HTMLIFrameElement | null): Window | null {
  try {
    const page = frame?.contentWindow ?? null;
    return page?.location.href ? page : null;
  } catch {
    return null; // another origin
  }
}
