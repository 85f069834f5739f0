type Values = Record<string, unknown>

/** Makes the signed tokens by which the help desk knows the app's users. */
export const JwtUtils = {
  async generateAccessToken(header: Values, payload: Values, secret: string): Promise<string> {
    const { SignJWT } = await import('jose')
    return new SignJWT(payload)
      .setProtectedHeader({ ...header, alg: 'HS256', typ: 'JWT' })
      .setIssuedAt()
      .sign(new TextEncoder().encode(secret))
  },
}
