import { StackActions } from '@react-navigation/native';

import { navigation } from '#/components/navigation';
import { atom } from '#/foundation/atom';

import { emptyWalk, walkReducer, WalkStep } from './tabletWalk';

/**
 * The tablet home's position in the category tree. It is kept outside the home, so that the breadcrumbs of the screens
 * above can change it.
 */
export const currentWalk = atom(emptyWalk);

export const takeStep = (step: WalkStep) => currentWalk.set(walkReducer(currentWalk.get(), step));

/** Closes the screens above the home, which then shows the level of this breadcrumb entry. */
export function returnToLevel(level: number): void {
  takeStep({ type: 'returnTo', level });
  navigation.dispatch(StackActions.popToTop());
}
