/* Performs the calls that would keep a person waiting, and reports each one's result record. */

function failure(message) {
  return {
    DebugMessage: 'workerError',
    JsonActionResultMode: 1,
    Message: message,
    OpenInModal: false,
    RedirectAction: null,
    ResultData: null,
    Type: 'error',
  };
}

async function call({ method, url, headers, body }) {
  let answer;
  try {
    answer = fetch(url, { method, headers, body: body === null ? undefined : JSON.stringify(body) });
  } catch (error) {
    return failure('While Fetch: ' + error.message);
  }
  try {
    const response = await answer;
    if (response.status === 401) return { ...failure('Fetch: status 401'), DebugMessage: 'signedOut' };
    const result = await response.json();
    // A refusal may come as JSON too. Only a result record says how the task ended.
    if (!result || !result.Type) throw new Error('status ' + response.status);
    return result;
  } catch (error) {
    return failure('Fetch: ' + error.message);
  }
}

self.onmessage = async ({ data }) => {
  self.postMessage({ taskId: data.id, result: await call(data) });
};
