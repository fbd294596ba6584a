/* Tells which API address belongs to a page's origin. The page may name other hosts in `verezezoSettings.hosts`. */
(function () {
  const hosts = {
    productionDomain: 'verezezo.app',
    developmentDomain: 'verezezo.test',
    productionApi: 'https://api.verezezo.app/',
    developmentApi: '',
    ...(window.verezezoSettings && window.verezezoSettings.hosts),
  };

  const isOn = (host, domain) => host === domain || host.endsWith('.' + domain);
  const withFirstLabel = (origin, label) => origin.replace(/^(https?:\/\/)?[^.]+/, '$1' + label) + '/';

  window.serverConfig = {
    url(origin = window.location.origin) {
      const host = origin.replace(/^https?:\/\//, '').replace(/:\d+$/, '');
      if (host === '127.0.0.1' || isOn(host, 'localhost') || isOn(host, hosts.developmentDomain)) {
        return hosts.developmentApi || origin + '/api/';
      }
      if (!isOn(host, hosts.productionDomain) || host === hosts.productionDomain) return hosts.productionApi;
      const label = host.split('.')[0];
      if (/(^|-)stage(-|$)/.test(label)) return withFirstLabel(origin, 'api-stage');
      if (host === 'dev.' + hosts.productionDomain || host.endsWith('-dev.' + hosts.productionDomain)) {
        return withFirstLabel(origin, 'api-dev');
      }
      return hosts.productionApi;
    },
  };
})();
