import { inject, Injectable, NgZone } from '@angular/core';
import {
  type DataSnapshot,
  getDatabase,
  onChildAdded,
  onChildChanged,
  onChildRemoved,
  onValue,
  ref,
  remove,
  set,
} from '@firebase/database';
import { Observable } from 'rxjs';
import { providerApp } from './provider-app';
import type { ChildEvent, RealtimeClient } from './realtime-client';

/** The shared tree in the provider's realtime database. */
@Injectable({ providedIn: 'root' })
export class ProviderRealtimeClient implements RealtimeClient {
  private readonly zone = inject(NgZone);
  private readonly database = this.zone.runOutsideAngular(() => getDatabase(providerApp()));

  read<Value>(path: string): Promise<Value | null> {
    return new Promise((resolve, reject) =>
      onValue(ref(this.database, path), (node) => resolve(node.val()), reject, { onlyOnce: true }),
    );
  }

  /** The provider refuses a record with an undefined field; as JSON it has none. */
  write(path: string, value: unknown): Promise<void> {
    return set(ref(this.database, path), JSON.parse(JSON.stringify(value ?? null)));
  }

  remove(path: string): Promise<void> {
    return remove(ref(this.database, path));
  }

  children<Value>(path: string): Observable<ChildEvent<Value>> {
    return new Observable((listener) => {
      const node = ref(this.database, path);
      const tell = (kind: ChildEvent['kind']) => (child: DataSnapshot) =>
        this.zone.run(() => listener.next({ kind, key: child.key!, value: child.val() }));
      listener.add(onChildAdded(node, tell('added'), (failure) => listener.error(failure)));
      listener.add(onChildChanged(node, tell('changed')));
      listener.add(onChildRemoved(node, tell('removed')));
    });
  }
}
