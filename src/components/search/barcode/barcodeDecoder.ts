// Devices decode by themselves.

export const loadDecoder = async (): Promise<unknown> => undefined;
export const prepareDecoder = async (): Promise<void> => {};
