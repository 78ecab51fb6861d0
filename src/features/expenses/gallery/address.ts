import { AddressField } from '../screens/address-field.ts'

export default () => ({
  'An address that completes itself, after a login': new AddressField('From'),
})
