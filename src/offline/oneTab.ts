/** On a device nobody else opens the app's database. */
export const databaseIsOurs = async (): Promise<void> => undefined;

export const holdsDatabase = () => true;

export const explainWait = (): void => undefined;
