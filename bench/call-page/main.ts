const port = Number(new URLSearchParams(location.search).get('port'))
const [peer, own] = [...document.querySelectorAll('video')]
let hangUp = () => {}

/** Opens camera and microphone, and waits in the channel for the other person. */
async function call(channel: string): Promise<void> {
  const media = await navigator.mediaDevices.getUserMedia({
    audio: true,
    video: { width: 480, height: 640 },
  })
  own!.srcObject = media
  const query = new URLSearchParams({ channel, account: 'caller' })
  const socket = new WebSocket(`ws://127.0.0.1:${port}/calls?${query}`)
  const connection = new RTCPeerConnection({ iceServers: [] })
  const say = (signal: object) => socket.send(JSON.stringify(signal))
  for (const track of media.getTracks()) connection.addTrack(track, media)
  connection.onicecandidate = ({ candidate }) => candidate && say({ kind: 'candidate', candidate })
  connection.ontrack = ({ streams: [stream] }) => (peer!.srcObject = stream!)
  socket.onmessage = async ({ data }: MessageEvent<string>) => {
    const { kind, description } = JSON.parse(data) as {
      kind: string
      description: RTCSessionDescriptionInit
    }
    if (kind === 'description') await connection.setRemoteDescription(description)
    if (kind !== 'joined') return
    await connection.setLocalDescription()
    say({ kind: 'description', description: connection.localDescription })
  }
  hangUp = () => {
    connection.close()
    socket.close()
    for (const track of media.getTracks()) track.stop()
    peer!.srcObject = null
  }
}

Object.assign(window, { call, hangUp: () => hangUp() })
