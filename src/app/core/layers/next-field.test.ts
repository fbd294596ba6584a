import { closeListsAtNext } from './next-field';

it('tells an open list of Tab when a field is left for the next one without a key or a press, and only then', async () => {
  closeListsAtNext();
  const open = '<input aria-autocomplete="list" aria-expanded="true" />';
  document.body.innerHTML = `${open}<input /><button></button><input aria-expanded="true" />`;
  const [list, next, searchOfSelect] = document.querySelectorAll('input');
  const heard: string[] = [];
  document.body.addEventListener('keydown', ({ key }) => heard.push(key));
  list.focus();
  list.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  next.focus();
  await new Promise((done) => setTimeout(done));
  list.focus();
  document.querySelector('button')!.focus();
  searchOfSelect.focus();
  next.focus();
  expect(heard).toEqual([]);
  list.focus();
  next.focus();
  expect(heard).toEqual(['Tab']);
});
