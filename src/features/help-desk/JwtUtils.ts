type Values = Record<string, unknown>

/** Creates the signed tokens that tell the help desk who the user is. */
export const JwtUtils = {
  async generateAccessToken(header: Values, payload: Values, secret: string): Promise<string> {
    const { SignJWT } = await import('jose')
    return new SignJWT(payload)
      .setProtectedHeader({ ...header, alg: 'HS256', typ: 'JWT' })
      .setIssuedAt()
      .sign(new TextEncoder().encode(secret))
  },
}
