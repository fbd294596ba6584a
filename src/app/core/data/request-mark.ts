/** The query value by which the service knows a request that it has carried out already. */
export const REQUEST_MARK = 'requestMark';
