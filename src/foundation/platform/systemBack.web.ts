const step = 'app';

/** The browser's Back finds a step of the app's own to undo, and the app takes it again. */
export function holdBack(): () => void {
  if (history.state !== step) history.pushState(step, '');
  const stay = () => history.state !== step && history.forward();
  addEventListener('popstate', stay);
  return () => removeEventListener('popstate', stay);
}
