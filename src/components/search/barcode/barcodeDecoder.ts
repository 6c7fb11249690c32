/** Devices decode by themselves. */
export const prepareDecoder = async (): Promise<void> => {};
