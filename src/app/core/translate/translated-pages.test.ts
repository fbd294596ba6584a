import { outliveTranslators } from './translated-pages';

it('shows what the program writes into a text that a translating browser has taken out, and takes it away', async () => {
  outliveTranslators();
  const moment = () => new Promise((done) => setTimeout(done));
  const name = new Text('Alice');
  document.body.replaceChildren(name);
  const translate = async () => {
    name.before(Object.assign(document.createElement('font'), { textContent: 'Alicia' }));
    document.body.removeChild(name);
    await moment();
  };
  await translate();
  expect(document.body.textContent).toBe('Alicia');
  name.data = 'Matthew';
  await moment();
  expect(document.body.textContent).toBe('Matthew');
  await translate();
  name.remove();
  expect(document.body.textContent).toBe('');
});
