export class LocalStorageWrapper {}
