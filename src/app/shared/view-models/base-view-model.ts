/** The base of the view models of the pages that set a password. */
export class BaseViewModel {
  Model: Record<string, any> = {};
}
