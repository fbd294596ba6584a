/*
 * Says what kind of deployment this page belongs to. A deployment may serve a copy of its own, which can also
 * name its hosts and keys in `window.verezezoSettings`: the program lays them over its defaults.
 */
(function () {
  const host = window.location.hostname;
  const isLocal = ['localhost', '127.0.0.1', ''].includes(host) || host.endsWith('.test');
  const isStage = /^(stage|dev)\.|-(stage|dev)\./.test(host);
  window.configApp = {
    isProduction: !isLocal && !isStage,
    isLocal,
    environment: isLocal ? 'Local' : isStage ? 'Stage' : 'Production',
  };
})();
