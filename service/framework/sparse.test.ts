import { sparse } from './sparse';

test('what is empty below the payload is null, and own fields are left out; the payload itself, numbers and flags stay', () => {
  const rows = [{ Name: '', Photos: [], Address: {}, Count: 0, IsOn: false, IsClosed: true, Inner: { Text: '', Kept: 'x' } }];
  const shown = [{ Name: null, Photos: null, Address: null, Count: 0, IsOn: false, Inner: { Text: null, Kept: 'x' } }];
  expect(sparse({ Type: 'success', Message: '', ResultData: rows })).toEqual({ Type: 'success', Message: '', ResultData: shown });
  expect(sparse({ Type: 'success', Message: '', ResultData: [] })).toEqual({ Type: 'success', Message: '', ResultData: [] });
  expect(sparse(rows)).toEqual(shown);
});
