// The device's secure store, in memory.

const held = new Map<string, string>();

export const getItemAsync = async (name: string) => held.get(name) ?? null;
export const setItemAsync = async (name: string, value: string) => void held.set(name, value);
export const deleteItemAsync = async (name: string) => void held.delete(name);
