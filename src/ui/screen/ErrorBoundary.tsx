import { Component, type PropsWithChildren, type ReactNode } from 'react';

import { type LogTag, logWarning } from '@/core/log';

type Props = PropsWithChildren<{
  /** The failure is logged under this line. */
  tag: LogTag;
  /** Replaces the children after a failure until `retry` mounts them again; nothing by default. */
  fallback?: (retry: () => void) => ReactNode;
  onError?: () => void;
}>;

/** Keeps an error thrown while rendering the children from unmounting the whole app. */
export class ErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown) {
    logWarning(this.props.tag, error);
    this.props.onError?.();
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return this.props.fallback?.(() => this.setState({ hasFailed: false }));
  }
}
