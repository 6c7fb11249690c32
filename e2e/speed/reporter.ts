import type { Reporter, TestCase } from '@playwright/test/reporter';

/** Prints the timings of a run as one table, in ms. */
export default class TimingTable implements Reporter {
  private rows: Record<string, unknown> = {};

  onTestEnd({ annotations }: TestCase): void {
    for (const { type, description = '{}' } of annotations) {
      if (type !== 'timing') continue;
      const { what, ...row } = JSON.parse(description) as { what: string };
      this.rows[what] = row;
    }
  }

  onEnd(): void {
    if (Object.keys(this.rows).length) console.table(this.rows);
  }
}
