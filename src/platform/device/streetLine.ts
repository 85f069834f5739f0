/** Countries that write the number of a house before its street. */
const numberFirst = 'AU CA FR GB HK IE IN LK LU MY NZ PH SG TH US ZA'.split(' ')

/** Street and number, in the order of the country. */
export function streetLine(street = '', number = '', countryCode = ''): string {
  const isNumberFirst = numberFirst.includes(countryCode.toUpperCase())
  return (isNumberFirst ? `${number} ${street}` : `${street} ${number}`).trim()
}
