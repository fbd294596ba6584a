import type { HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import type { ActiveToast } from 'ngx-toastr';
import { BehaviorSubject } from 'rxjs';
import { createGuid } from '../../base/values';
import { NotificationsUtility } from '../../utilities/notifications.utility';

export interface BackgroundTask {
  id: string;
  /** The toast that says the task is in progress. */
  notification: ActiveToast<unknown> | undefined;
  request: HttpRequest<unknown>;
  /** What the task does, in the person's language. */
  message: string;
}

/** The tasks that the background worker has not finished yet. */
@Injectable({ providedIn: 'root' })
export class RunningBackgroundTasksService {
  readonly $workerTasks = new BehaviorSubject<BackgroundTask[]>([]);
  private readonly notifications = inject(NotificationsUtility);

  getWorkerTask(id: string): BackgroundTask | undefined {
    return this.$workerTasks.value.find((task) => task.id === id);
  }

  addWorkerTask(task: Omit<BackgroundTask, 'id'>): string {
    const id = createGuid();
    this.updateWorkerTasks([...this.$workerTasks.value, { ...task, id }]);
    return id;
  }

  removeWorkerTask(id: string): void {
    this.updateWorkerTasks(this.$workerTasks.value.filter((task) => task.id !== id));
  }

  updateWorkerTasks(tasks: BackgroundTask[]): void {
    this.$workerTasks.next(tasks);
  }

  /** Their end concerns nobody who comes after the person that started them. */
  forgetTasks(): void {
    for (const { notification } of this.$workerTasks.value) {
      if (notification) this.notifications.clearNotification(notification);
    }
    this.updateWorkerTasks([]);
  }
}
