import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Tells the open screens that a confession was saved or removed. */
@Injectable({ providedIn: 'root' })
export class ManageConfessionCommunicationService {
  private readonly changes = new Subject<string>();
  readonly confessionChangedAnnounced$ = this.changes.asObservable();

  announceConfessionChanged(): void {
    this.changes.next(new Date().toString());
  }
}
