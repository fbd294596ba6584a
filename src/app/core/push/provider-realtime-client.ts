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
import { filter, Observable, skip, startWith, switchMap } from 'rxjs';
import { providerApp } from './provider-app';
import type { ChildEvent, RealtimeClient } from './realtime-client';

/** The shared tree in the provider's realtime database. */
@Injectable({ providedIn: 'root' })
export class ProviderRealtimeClient implements RealtimeClient {
  private readonly zone = inject(NgZone);
  private readonly database = this.zone.runOutsideAngular(() => getDatabase(providerApp()));
  private readonly isConnected = new Observable<boolean>((listener) =>
    onValue(ref(this.database, '.info/connected'), (state) => listener.next(state.val())),
  );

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

  /**
   * Of what was written while the connection was lost, as on a tablet that slept, the provider tells only the last change. So the
   * listening begins anew once it is back, with every child that is there as "added".
   */
  children<Value>(path: string): Observable<ChildEvent<Value>> {
    const isBack = this.isConnected.pipe(filter(Boolean), skip(1));
    // The provider's code connects only for somebody who listens.
    return isBack.pipe(
      startWith(true),
      switchMap(() => this.listen<Value>(path)),
    );
  }

  private listen<Value>(path: string): Observable<ChildEvent<Value>> {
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
