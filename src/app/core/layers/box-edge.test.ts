import { stayAtEdges } from './box-edge';

stayAtEdges();

it('keeps what is half typed at a press at the edge of its box, and an amount only if that leads back from another window', () => {
  document.body.innerHTML = '<p class="mat-mdc-form-field-infix"><input value="45" /></p>';
  const [edge, box] = [document.querySelector('p')!, document.querySelector('input')!];
  const keeps = () => !edge.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
  const focus = vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  expect(keeps()).toBe(false);
  box.focus();
  box.setSelectionRange(2, 2);
  const openList = (box.onclick = vi.fn());
  expect(keeps()).toBe(true);
  expect(openList).toHaveBeenCalledOnce();

  box.inputMode = 'decimal';
  expect(keeps()).toBe(false);
  box.select();
  expect(keeps()).toBe(true);
  // Safari gives the page the focus only after the press.
  box.setSelectionRange(2, 2);
  focus.mockReturnValue(false);
  expect(keeps()).toBe(true);
});
