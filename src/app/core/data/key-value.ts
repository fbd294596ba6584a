/** A named value: a request's parameter or header, or an option of a list (`Key` its id, `Value` its text). */
export class KeyValue<Key = any, Value = any> {
  declare Description?: string;
  declare IsDefault?: boolean;

  constructor(
    public Key: Key = null as Key,
    public Value: Value = null as Value,
    description?: string,
    isDefault?: boolean,
  ) {
    if (description !== undefined) this.Description = description;
    if (isDefault !== undefined) this.IsDefault = isDefault;
  }
}
