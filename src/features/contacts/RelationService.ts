import { find } from '@/core/registry'
import {
  AdminTransferModel,
  type ChildTransferType,
} from '@/features/children/records/AdminTransferModel'
import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { AcceptRejectFamilyMembersModel } from './records/AcceptRejectFamilyMembersModel'
import { AddFamilyModel } from './records/AddFamilyModel'
import { FamilyMemberModel } from './records/FamilyMemberModel'
import { FamilyPendingModel } from './records/FamilyPendingModel'
import { ReportedRelationModel } from './records/ReportedRelationModel'

declare module '@/core/registry' {
  interface Registered {
    RelationService: RelationService
  }
}

/** From whom a contact's posts are hidden. */
export type HideQuiroStatus = 'adultAndKid' | 'kidOnly'

type Answer = Promise<ResponseEntity<unknown>>

/**
 * The nuclear family, the handing over of a child's administration, and what the user does with a
 * contact: edit it, remove it, hide its posts.
 */
export class RelationService extends BaseService {
  getFamilyMember(): Promise<ResponseEntity<FamilyMemberModel>> {
    return this.read('/api/user/getfam', { usertoken: ownToken() }, FamilyMemberModel.fromJson)
  }

  /** Invitations that the user received. */
  getFamilyPendingRequests(): Promise<ResponseEntity<FamilyPendingModel>> {
    return this.read('/api/user/pendingaddfam', { token: ownToken() }, FamilyPendingModel.fromJson)
  }

  /** Invitations that the user sent. */
  getPendingRequestsStatus(): Promise<ResponseEntity<FamilyPendingModel>> {
    return this.read('/api/user/requestaddfam', { token: ownToken() }, FamilyPendingModel.fromJson)
  }

  getRequestorPendingTransfer(): Promise<ResponseEntity<AdminTransferModel>> {
    const query = { token: ownToken() }
    return this.read('/api/user/listchildtransfer', query, AdminTransferModel.fromJson)
  }

  getReportedUserList(): Promise<ResponseEntity<ReportedRelationModel>> {
    const query = { reportby: ownToken() }
    return this.read('/api/article/reportuser', query, ReportedRelationModel.fromJson)
  }

  addFamily(requestee: string[]): Promise<ResponseEntity<AddFamilyModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/user/addfam',
      body: { requestor: ownToken(), requestee },
      decoder: (isSuccess) => AddFamilyModel.fromJson({ IsSuccess: isSuccess }),
    })
  }

  acceptFamilyMemberInvitation(
    requestee: string,
    requestor: string,
  ): Promise<ResponseEntity<AcceptRejectFamilyMembersModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/user/approveaddfam',
      body: { requestor, requestee },
      decoder: AcceptRejectFamilyMembersModel.fromJson,
    })
  }

  rejectFamilyMemberInvitation(requestee: string, requestor: string): Answer {
    return this.tell('/api/user/rejectaddfam', { requestor, requestee })
  }

  removeFamily(token: string, username: string): Answer {
    return this.tell('/api/user/remfam', { token, username }, 'DELETE')
  }

  childTransfer(tousertoken: string, childtoken: string): Answer {
    const body = { fromusertoken: ownToken(), tousertoken, childtoken }
    return this.tell('/api/user/requestchildtransfer', body)
  }

  acceptRejectTranfer(fromusertoken: string, childtoken: string, type: ChildTransferType): Answer {
    const answer = type === 'rejectTransfer' ? 'reject' : 'approve'
    const body = { fromusertoken, tousertoken: ownToken(), childtoken }
    return this.tell(`/api/user/${answer}childtransfer`, body)
  }

  /** Withdraws a request that the user sent. */
  deleteChildTransfer(tousertoken: string, childtoken: string): Answer {
    const body = { fromusertoken: ownToken(), tousertoken, childtoken }
    return this.tell('/api/user/delrequestchildtransfer', body)
  }

  removeContact(relatives: string, deleteChat: boolean): Answer {
    return this.removeChildContact(ownToken(), relatives, deleteChat)
  }

  removeChildContact(token: string, relatives: string, deleteChat: boolean): Answer {
    return this.tell('/api/user/deleterel', { token, relatives, deleteChat }, 'DELETE')
  }

  /** With a child's token it is that child's contact which changes. */
  updateRelatives(relatives: string, alias: string, userroleid?: number, token?: string): Answer {
    return this.tell('/api/user/updaterel', {
      relatives,
      alias,
      ...(userroleid !== undefined && { userroleid }),
      ...(token && { token }),
    })
  }

  hideQuiro(reportuser: string, { status }: { status?: HideQuiroStatus } = {}): Answer {
    return this.tell('/api/article/reportuser', {
      reportuser,
      reportby: ownToken(),
      ...(status === 'adultAndKid' && { adultandkid: true }),
      ...(status === 'kidOnly' && { kidonly: true }),
    })
  }

  unhideQuiro(reportuser: string): Answer {
    return this.tell('/api/article/reportuser', { reportuser, reportby: ownToken() }, 'DELETE')
  }

  private read<T>(url: string, query: Record<string, string>, decoder: (json: unknown) => T) {
    return this.serverRepository.loadEntityData({ url, method: 'GET', query, decoder })
  }

  private tell(url: string, body: Record<string, unknown>, method: 'POST' | 'DELETE' = 'POST') {
    return this.serverRepository.loadEntityData({ url, method, body })
  }
}

function ownToken(): string {
  return find('Session').accessToken
}
