export type WebPageProps = {
  url: string;
  /** What a screen reader calls it. */
  title: string;
  /** Also when the page could not be loaded. */
  onLoadEnd?: () => void;
  onAddress?: (address: string, loading: boolean) => void;
  /** How far the page is scrolled down, and its whole height; 0 and 0 for one that has nothing to scroll. */
  onScroll?: (offset: number, height: number) => void;
};
