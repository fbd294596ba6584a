import { Injectable } from '@angular/core';
import { from, map, type Observable, type Subscription, switchMap } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { Group, GroupList, GroupListRequest } from './group';

type Choices = KeyValue<number, string>[];

@Injectable({ providedIn: 'root' })
export class GroupService extends BaseApiService {
  constructor() {
    super('GroupService', 'Core/Group');
  }

  list(params: GroupListRequest): Observable<GroupList> {
    return this.getResultData('List', { ...params });
  }

  /** The row stays at home but for its id: a long description would break the address. */
  deleteGroup({ Id }: Pick<Group, 'Id'>): Observable<JsonActionResult> {
    return this.changeByGet('Delete', { Id });
  }

  exportGroup(params: GroupListRequest): Subscription {
    return this.donwloadFile('ExportGroup', params);
  }

  editGroup(id: number): Observable<Group> {
    return this.getResultData('Edit', { id });
  }

  addGroup(group: Partial<Group>): Observable<JsonActionResult> {
    return this.postResult('Create', group);
  }

  updateGroup(group: Partial<Group>): Observable<JsonActionResult> {
    return this.postResult('Update', group);
  }

  listGroupResponsibleMembers(id: number): Observable<Choices> {
    return this.getResultData(`ListGroupResponsibleMembers/${id}`, {}, WITHOUT_OVERLAY).pipe(asList());
  }

  /** Answers the id of the new attachment. */
  uploadImage(url: string): Observable<number> {
    return from(imageForm(url)).pipe(
      switchMap((form) =>
        this.postResult<number>('UploadImage', form, { headers: [new KeyValue('content-type-bypass', 'true')] }),
      ),
      map((result) => result.ResultData),
    );
  }

  listGroupsByServiceId(serviceId: number | string): Observable<Choices> {
    return this.getResultData(`ListGroupsByServiceId/${serviceId}`).pipe(asList());
  }

  getGroupsList(): Observable<Choices> {
    return this.getResultData('GetGroupsList', {}, WITHOUT_OVERLAY).pipe(asList());
  }

  transferMembers(dto: { From: number; To: number }): Observable<JsonActionResult> {
    return this.postResult('TransferMembersFromGroupToAnother', dto);
  }
}

async function imageForm(url: string): Promise<FormData> {
  const image = await (await fetch(url)).blob();
  const form = new FormData();
  form.append('files', image, `group_img.${image.type.split('/')[1]}`);
  return form;
}
