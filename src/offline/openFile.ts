import { openDatabaseAsync, SQLiteDatabase } from 'expo-sqlite';

export const openFile = (name: string): Promise<SQLiteDatabase> => openDatabaseAsync(name);

/** On a device the file belongs to the app. */
export const keepFile = async (): Promise<boolean> => true;
