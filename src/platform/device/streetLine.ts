/** Where the number of a house comes before its street. */
const numberFirst = 'AU CA FR GB HK IE IN LK LU MY NZ PH SG TH US ZA'.split(' ')

/** Street and number, in the order of their country. */
export function streetLine(street = '', number = '', countryCode = ''): string {
  const isNumberFirst = numberFirst.includes(countryCode.toUpperCase())
  return (isNumberFirst ? `${number} ${street}` : `${street} ${number}`).trim()
}
