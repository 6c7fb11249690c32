/** Devices decode by themselves. */
export function prepareDecoder(): void {}
