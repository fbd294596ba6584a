import { KeyValue } from '../data/key-value';
import { UrlUtility } from './url.utility';

const url = new UrlUtility();

describe('the values of a query', () => {
  it.each([
    ['mid', '/form?mid=7&mName=Anna+B%2E', '7'],
    ['MNAME', '/form?mid=7&mName=Anna+B%2E#top', 'Anna B.'],
    ['sid', '/event?sId=12', '12'],
    ['gid', '/people?aid=1', ''],
    ['name', '/people?name=50%', '50%'],
    ['a.b', '/people?axb=1&a.b=2', '2'],
  ])('%s of %s is "%s"', (name, address, expected) => expect(url.getParameterByName(name, address)).toBe(expected));

  it('come raw by the exact name', () => {
    expect(url.getQueryStringVariable('mName', '?mid=7&mName=Anna%20B')).toBe('Anna%20B');
    expect(url.getQueryStringVariable('MID', 'mid=7')).toBeUndefined();
  });

  it('come as a record, also from a query that somebody mistyped', () => {
    expect(url.parseQueryStringToObject('?a=1&b=x%20y%26z&a=2&flag&c=1=2&d=100%')).toEqual({
      a: '2',
      b: 'x%20y%26z',
      flag: '',
      c: '1=2',
      d: '100%',
    });
    expect(url.parseQueryStringToObject('b=x%20y%26z')).toEqual({ b: 'x y%26z' });
    expect(url.parseQueryStringToObject('')).toEqual({});
  });
});

it('writes records and parameters into an address', () => {
  const record = { name: 'Anna & Ben', ids: [1, 2], place: { city: 'Cairo' }, none: null };
  expect(url.getFullUrl('/a', record)).toBe('/a?name=Anna+%26+Ben&ids%5B%5D=1&ids%5B%5D=2&place%5Bcity%5D=Cairo&none=');
  expect(url.getFullUrLWithArrayOfObjects('/a', [{ gid: 3 }, { addingPlace: 'x' }])).toBe('/a?gid=3&addingPlace=x');
  const items = [new KeyValue('q', 'a b'), new KeyValue('n', null)];
  expect(url.concatenateParamsForUrl(items, true)).toBe('q=a%20b&n=null');
  expect(url.concatenateParamsForUrl(items)).toBe('q=a b&n=null');
});

it('finds the id behind the last slash, whatever dialogs are open', () => {
  expect(url.getParamInQueryString('/42/Core/Event/5(modal:ManageMember/%2FCore%2FMember%2F9)')).toBe('5');
  expect(url.getIdInQueryString('/42/Core/Event/7?tab=1')).toBe(7);
  expect(url.getIdInQueryString('/42/Core/Event')).toBeNaN();
});

describe('an address with two dialogs', () => {
  const person = 'modal:ManageMember/%2FCore%2FMember%2FNew%3Fgid%3D3&x%3D1';
  const group = 'extraModal:ManageGroup/%2FCore%2FGroup%2FNew';
  const personParams = encodeURIComponent('/Core/Member/New?gid=3&x=1');
  const groupParams = encodeURIComponent('/Core/Group/New');

  it.each([
    ['one way round', `/42/home(${person}//${group})?tab=1`],
    ['the other', `/42/home(${group}//${person})`],
  ])('gives each dialog its own part, %s', (_, address) => {
    expect(url.getModalOutletUrl(address, personParams)).toBe(person);
    expect(url.getModalOutletUrl(address, groupParams)).toBe(group);
    expect(url.cleanUrlFromModaloutlet(address)).toBe('/42/home');
  });

  it('has none left when they are closed', () => {
    expect(url.getModalOutletUrl('/42/home', personParams)).toBe('');
    expect(url.cleanUrlFromModaloutlet('/42/articles/modal-verbs')).toBe('/42/articles/modal-verbs');
  });
});
