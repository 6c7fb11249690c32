import { recordError } from './analytics';
import { importWithRetry } from './importWithRetry';

jest.mock('./analytics');

test('on a device, code that fails to load is reported and not tried for ever', async () => {
  const fault = new Error('broken');
  await expect(importWithRetry(() => Promise.reject(fault))).rejects.toBe(fault);
  expect(recordError).toHaveBeenCalledWith(fault);
});
