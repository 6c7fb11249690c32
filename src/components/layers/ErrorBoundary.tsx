import { Component, ReactNode } from 'react';

import { recordError } from '#/foundation/analytics';

type ErrorBoundaryProps = {
  /** Stands in the children's place once they have thrown; `retry` mounts them anew. */
  fallback: (retry: () => void) => ReactNode;
  /** Takes the place of the report to the crash reporter. */
  onError?: (error: unknown) => void;
  /** Another value retries by itself: give the data that the children draw. */
  resetKey?: unknown;
  children: ReactNode;
};

/** Keeps a fault in rendering from taking more than its own place. */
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
