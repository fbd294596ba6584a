// Takes the provider's push messages: a page in view shows the message itself, otherwise the system does.

self.addEventListener('push', (event) => event.waitUntil(show(event.data?.json() ?? {})));

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  const page = new URL(event.notification.data?.Url || '/', self.location.origin);
  event.waitUntil(self.clients.openWindow(page.origin === self.location.origin ? page.href : '/'));
});

async function show({ notification = {}, data }) {
  const pages = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  const inView = pages.filter((page) => page.visibilityState === 'visible');
  for (const page of inView) page.postMessage({ pushMessage: { notification, data } });
  if (!inView.length) await self.registration.showNotification(notification.title ?? '', { body: notification.body, data });
}
