/** The empty base of the request records. */
export class BaseModel {}
