import { Component, ReactNode } from 'react';

import { recordError } from '#/foundation/analytics';

type ErrorBoundaryProps = {
  /** Shown instead of the children once they have thrown; `retry` remounts them. */
  fallback: (retry: () => void) => ReactNode;
  /** Replaces the report to the crash reporter. */
  onError?: (error: unknown) => void;
  /** A new value triggers a retry: pass the data that the children render. */
  resetKey?: unknown;
  children: ReactNode;
};

/** Keeps a rendering error from taking down more than its own children. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown) {
    (this.props.onError ?? recordError)(error);
  }

  override componentDidUpdate(former: ErrorBoundaryProps, formerState: { failed: boolean }) {
    if (formerState.failed && this.state.failed && former.resetKey !== this.props.resetKey) this.retry();
  }

  private retry = () => this.setState({ failed: false });

  override render() {
    return this.state.failed ? this.props.fallback(this.retry) : this.props.children;
  }
}
