import { HttpRequest } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RunningBackgroundTasksService } from '@app/core/data/background/running-background-tasks.service';
import { playServer } from '@app/core/testing/data-layer';
import { UserTasksToolbarComponent } from './user-tasks-toolbar.component';

it('lists what runs in the background for as long as it runs', async () => {
  playServer(provideTranslateService());
  const tasks = TestBed.inject(RunningBackgroundTasksService);
  const fixture = TestBed.createComponent(UserTasksToolbarComponent);
  const shown = async () => {
    fixture.detectChanges();
    await fixture.whenStable();
    const rows = [...document.querySelectorAll('mat-dialog-container p')].map((row) => row.textContent?.trim());
    return [document.body.classList.contains('has-running-tasks'), ...rows];
  };
  const start = (message: string) =>
    tasks.addWorkerTask({ message, notification: undefined, request: new HttpRequest('GET', '/') });

  expect(await shown()).toEqual([false]);
  const ids = [start('Deleting people'), start('Sending messages')];
  await shown();
  (fixture.nativeElement as HTMLElement).querySelector('button')!.click();
  expect(await shown()).toEqual([true, 'Deleting people', 'Sending messages']);
  ids.forEach((id) => tasks.removeWorkerTask(id));
  expect(await shown()).toEqual([false]);
  expect(document.querySelector('mat-dialog-container no-data-result')).not.toBeNull();
  fixture.componentInstance.closeTasksDialog();
});
