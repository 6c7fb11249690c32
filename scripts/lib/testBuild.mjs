import { build } from './build.mjs';

/** The browser build that the journeys go through: with the gallery of components, which users don't get. */
export default async function testBuild() {
  process.env.BUILD ||= await build({ EXPO_PUBLIC_GALLERY: '1' });
}
