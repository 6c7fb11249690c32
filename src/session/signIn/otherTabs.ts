// On a device nobody else changes the stored sign-in.

export const notifyOtherTabs = (): void => undefined;

export const watchOtherTabs =
  (_beforeRestart: () => void): (() => void) =>
  () =>
    undefined;
