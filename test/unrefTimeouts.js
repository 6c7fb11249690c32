// A request that a test leaves unanswered has its time limit running, which would keep Jest from ending for minutes.

const { setTimeout: original } = globalThis;

globalThis.setTimeout = Object.assign((callback, delay, ...values) => {
  const timer = original(callback, delay, ...values);
  return delay > 30_000 ? timer.unref() : timer;
}, original);
