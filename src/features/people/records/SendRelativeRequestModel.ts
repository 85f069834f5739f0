import { flag, integer, nested, onDevice, text } from '@/core/records/fields'
import { asFlag, asList, type Kind } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

const requestorFields = {
  usertoken: text('usertoken'),
  iskid: flag('iskid'),
  userroleid: integer('userroleid'),
  alias: text('alias'),
}

/** The sender, with the role and alias for the new contact. */
export const MainRequestor = record('MainRequestor', requestorFields)
export type MainRequestor = RecordOf<typeof requestorFields>

const childFields = {
  usertoken: text('usertoken').orElse(''),
  iskid: flag('iskid').orElse(true),
  userroleid: integer('userroleid').orElse(1),
  alias: text('alias').orElse(''),
  islocationshared: flag('islocationshared').orElse(false),
  isSelected: onDevice(asFlag).orElse(false),
}

/** A child of the sender that gets the same new contact. */
export const AddRequestor = record('AddRequestor', childFields)
export type AddRequestor = RecordOf<typeof childFields>

const children = asList(AddRequestor)
/** An empty list is left out. */
const asChildren: Kind<AddRequestor[]> = {
  ...children,
  toJson: (value) => (value.length > 0 ? children.toJson(value) : undefined),
}

const fields = {
  mainrequestor: nested(MainRequestor, 'mainrequestor').orElse(() => MainRequestor.create()),
  addrequestor: nested(asChildren, 'addrequestor').leftOutWhenAbsent(),
  /** The token of the receiver. */
  relatives: text('relatives').orElse(''),
  /** The first message. It opens a chat before the request is answered. */
  prechat: text('prechat').leftOutWhenAbsent(),
}

/** A contact request. */
export const SendRelativeRequestModel = record('SendRelativeRequestModel', fields)
export type SendRelativeRequestModel = RecordOf<typeof fields>
