import { openDatabaseAsync, SQLiteDatabase } from 'expo-sqlite';

export const openFile = (name: string): Promise<SQLiteDatabase> => openDatabaseAsync(name);
