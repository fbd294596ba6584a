import { FormBuilder, Validators } from '@angular/forms';
import { FormModel } from './form-model';

describe('FormModel', () => {
  const create = (childGroups = false) => {
    const born = new Date(1990, 4, 1);
    const model = new FormModel<any>(new FormBuilder());
    model.createForm({ Name: ' Ana ', Groups: [], Born: born, Address: { City: ' Porto ' } }, null, childGroups);
    return { model, born };
  };

  it('reads a form back as the record it came from, trimmed, with disabled fields', () => {
    const { model, born } = create();
    model.getControl('Name').disable();
    expect(model.value).toEqual({ Name: 'Ana', Groups: null, Born: born, Address: { City: ' Porto ' } });
    expect(model.valueWithoutTrim.Name).toBe(' Ana ');
    expect(model.formModel.Name).toBe('Name');
  });

  it('makes groups of the records in the model when asked, but not of dates', () => {
    const { model, born } = create(true);
    expect(model.getControl('City', model.getChildForm('Address')).value).toBe(' Porto ');
    expect(model.getControl('Born').value).toBe(born);
  });

  it('finds the field of a child group by its path', () => {
    const { model } = create(true);
    model.updateValidators('Address.City', [Validators.required]);
    expect([model.getControl('Address.City').value, model.isControlRequired('Address.City')]).toEqual([' Porto ', true]);
  });

  it('checks new validators at once or at the next change, as asked, and marks the labels of required fields', () => {
    const { model } = create();
    model.setValidators('Groups', [Validators.required]);
    expect(model.isValid).toBe(true);
    model.updateValidators('Groups', [Validators.required]);
    expect(model.isValid).toBe(false);

    const container = document.createElement('div');
    container.innerHTML = '<label for="Name"></label><label for="Groups"></label><label for="other"></label>';
    model.setFormControlsRequiredClass(container);
    expect([...container.children].map((label) => label.className)).toEqual(['', 'required-field', '']);
  });
});
