/** A view asks its host to make a request. The host calls back however it ends, so that the view stops waiting. */
export interface HostRequest<Data = void> {
  data: Data;
  callBack(isDone: boolean): void;
}
