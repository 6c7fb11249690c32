/*
 * Checks the multipart form that `rejectionForm` builds, with `fetch` stubbed so that no real file
 * is needed: a file for each photograph, then the record as JSON text.
 */
import { rejectionForm } from './receiving';

const record = { unitId: 7, receiptId: 4, receiptRejectionReasonId: 0, receiptNotes: 'Warm' };
const params = ['params', JSON.stringify(record)];

test('the form of a rejection holds the photographs in their order, and behind them the record', async () => {
  // Each URI yields its own text, so swapped or repeated contents fail the comparison below.
  jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (uri) => new Response(`content of ${String(uri)}`));
  const photographs = ['lid', 'box'].map((name) => ({
    uri: `file:///${name}`,
    type: 'image/jpeg',
    fileName: `${name}.jpg`,
  }));
  const [lid, box, ...rest] = [...(await rejectionForm(record, photographs))];
  expect(rest).toEqual([params]);
  for (const [index, entry] of [lid, box].entries()) {
    const [name, file] = entry as [string, File];
    const { uri, type, fileName } = photographs[index]!;
    // The stub answers with plain text, so `image/jpeg` has to come from the photograph's own
    // `type`.
    expect([name, file.name, file.type]).toEqual(['rejectionImages', fileName, type]);
    expect(await file.text()).toBe(`content of ${uri}`);
  }
});

test('without photographs the record goes alone', async () => {
  expect([...(await rejectionForm(record, []))]).toEqual([params]);
});

test('a photograph whose file has gone is not replaced by the text of the error', async () => {
  // `fetch` resolves even on a 404, so without a rejection the error text would be sent as the
  // picture.
  jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('File not found', { status: 404 }));
  const photograph = { uri: 'file:///gone', type: 'image/jpeg', fileName: 'gone.jpg' };
  await expect(rejectionForm(record, [photograph])).rejects.toThrow('cannot be read');
});
