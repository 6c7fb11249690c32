const step = 'app';

/**
 * The browser's Back finds a step of the app's own to undo, and the app takes it again. The first press makes that step,
 * as Safari passes over one that was made without.
 */
export function holdBack(): () => void {
  const makeStep = () => history.state !== step && history.pushState(step, '');
  const stay = () => history.state !== step && history.forward();
  addEventListener('click', makeStep, { capture: true, once: true });
  addEventListener('popstate', stay);
  return () => {
    removeEventListener('click', makeStep, { capture: true });
    removeEventListener('popstate', stay);
  };
}
