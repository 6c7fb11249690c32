import { setTextScale } from '#/foundation/theme';

/** `?text=200` enlarges all texts, as a device's setting would. Styles are built when their files load, so it comes first. */
export function loadGallery() {
  setTextScale(Number(new URLSearchParams(globalThis.location.search).get('text') ?? 100) / 100);
  return (require('./Gallery') as typeof import('./Gallery')).Gallery;
}
