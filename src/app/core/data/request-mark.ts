/** The query value by which the service knows a request that it has carried out already. */
export const REQUEST_MARK = 'requestMark';

/** For so long the client sends an unanswered request's mark again. The service keeps its answers twice as long. */
export const REQUEST_MARK_HOURS = 12;
