/*
 * Packs outgoing messages into encrypted frames and turns the received byte stream back into
 * messages. ReadCompleted appends each chunk to m_pStreamBuffer, PumpIncoming has
 * ProcessDataStream decrypt and cut off one frame at a time, and the bodies go through the hook
 * into m_PackQueue, from which GetPackFromServer takes them. The client lock guards this whole
 * path, because the reading thread fills it while the main thread empties it. Sending has a lock
 * of its own, so it neither waits for the receiving side nor blocks it.
 */
#include "net/CGameClient.h"

#include <zlib.h>

#include <cstring>
#include <utility>

#include "res/ciphers/Des.h"
#include "res/ciphers/Rc5.h"

CGameClient* g_pClient = nullptr;
CGameClient* nAcclient = nullptr;

namespace {

constexpr size_t kHeader = 4, kBlock = 8;
constexpr uint32_t kLengthBits = 0xFFFFFF, kCompressed = 1u << 30, kFromClient = 1u << 31;
constexpr size_t kMostQueued = 200000;
constexpr size_t kMostQueuedBytes = 128 << 20;  // a few bytes on the wire can inflate to half a megabyte
constexpr int kMostFramesAPass = 4096;
constexpr int kShutdownMs = 100;
constexpr size_t kRc5Key = 16, kDesKey = 8;
constexpr int kRc5Rounds = 12;

// Fewer than 4 bytes give 0. The copy takes the machine's byte order, which must be little-endian
// to match the frame header.
uint32_t headerOf(const CIOBuffer& buffer) {
  uint32_t header = 0;
  if (buffer.GetUsed() >= kHeader) std::memcpy(&header, buffer.GetData(), kHeader);
  return header;
}

// Runs `change` on each whole 8-byte block and leaves a shorter rest as it is. Copying through
// `words` avoids any demand on the alignment of `blocks`.
template <class Change>
void changeBlocks(uint8_t* blocks, size_t length, Change change) {
  for (size_t at = 0; at + kBlock <= length; at += kBlock) {
    uint32_t words[2];
    std::memcpy(words, blocks + at, kBlock);
    change(words);
    std::memcpy(blocks + at, words, kBlock);
  }
}

}  // namespace

// Members are initialized in the order of their declaration, so m_StreamPool must stay declared
// before the two buffers taken from it.
CGameClient::CGameClient(size_t maxFreeSocketBuffers, size_t maxFreeStreamBuffers, size_t streamBufferSize,
                         size_t socketBufferSize, int alwaysRead)
    : CSocketClient(maxFreeSocketBuffers, socketBufferSize, alwaysRead),
      m_RC5Key(settings().connectionKey.begin(), settings().connectionKey.end()),
      m_StreamPool(streamBufferSize, maxFreeStreamBuffers),
      m_DesTable(settings().connectionTable),
      m_pOutBuffer(m_StreamPool.Allocate()),
      m_pStreamBuffer(m_StreamPool.Allocate()) {}

CGameClient::~CGameClient() {
  // The threads must end first, since the reading thread uses both buffers.
  EndThreads();
  m_pOutBuffer->Release();
  m_pStreamBuffer->Release();
}

bool CGameClient::Startup() { return Start() == 0; }

bool CGameClient::Shutdown() {
  setBreakTheead(true);
  StopConnections();
  WaitForThreads(kShutdownMs);
  return true;
}

bool CGameClient::Cleanup(int keepOpen) {
  StopConnections();
  WaitForShutdownToComplete(keepOpen);
  return true;
}

bool CGameClient::FsGameServerConnectTo(const std::string& host, uint16_t port) {
  Connect(host, port);
  return StartConnections();
}

// Everything is reset together: a leftover m_nDecrypted would make the next connection's first
// bytes count as already decrypted. m_Taken isn't touched, so the message handed out last stays
// valid.
void CGameClient::setBufferEmpty() {
  const CCriticalSection::Owner owner(m_ClientLock);
  m_pOutBuffer->Empty();
  m_pStreamBuffer->Empty();
  m_nDecrypted = 0;
  m_PackQueue.clear();
  m_nQueuedBytes = 0;
  m_bStreamOverflow = false;
}

// ---- Sending

bool CGameClient::SendPackToServer(const void* data, const size_t& length) {
  if (!data || length == 0 || length > GetBufferSize()) return false;
  // Header and message are rounded up to whole blocks: 10 bytes need 14, so `total` is 16 and the
  // header says 12. Checking `length` first keeps this sum from overflowing.
  const size_t total = (kHeader + length + kBlock - 1) / kBlock * kBlock;
  // The padding can still exceed the buffer: with 8192 bytes, a message of 8190 fits by itself but
  // needs a frame of 8200.
  if (total > GetBufferSize()) return false;

  CIOBuffer* buffer = Allocate();
  uint8_t* frame = buffer->GetData();
  const uint32_t header = static_cast<uint32_t>(total - kHeader) | kFromClient;
  // A pooled buffer still holds old bytes, and the padding must be zero.
  std::memset(frame, 0, total);
  std::memcpy(frame, &header, kHeader);
  std::memcpy(frame + kHeader, data, length);
  buffer->Use(total);
  bool sent = false;
  {
    // Any thread may send, so frames are encrypted and written one at a time.
    const CCriticalSection::Owner owner(m_SendLock);
    sent = Encipher(frame, total) && Write(buffer);
  }
  buffer->Release();
  return sent;
}

// Returns false if the cipher is on but has no key, so that nothing is sent unencrypted by mistake.
bool CGameClient::Encipher(uint8_t* blocks, size_t length) const {
  if (m_bRC5Send) {
    if (m_RC5Key.size() < kRc5Key) return false;
    // The key schedule is rebuilt for each frame, so a new key takes effect with the next one.
    rc5_key_st key;
    RC5_32_set_key(&key, kRc5Key, m_RC5Key.data(), kRc5Rounds);
    changeBlocks(blocks, length, [&](uint32_t* block) { RC5_32_encrypt(block, &key); });
  } else if (m_bDES) {
    if (m_DESKey.size() < kDesKey) return false;
    DES_ks key;
    DES_set_key(m_DESKey.data(), &key);
    changeBlocks(blocks, length, [&](uint32_t* block) { DES_encrypt1(block, &key, m_DesTable, 1); });
  }
  return true;
}

// ---- Receiving, on the reading thread

void CGameClient::ReadCompleted(CIOBuffer* buffer) {
  // Stays true for an outdated chunk, which must not stop the reading of the current connection.
  bool fits = true;
  {
    const CCriticalSection::Owner owner(m_ClientLock);
    // A chunk from a connection that has been stopped would corrupt the next connection's stream.
    if (IsReadingCurrent()) {
      // This must be checked before AddData, which silently adds nothing if the chunk doesn't fit.
      fits = buffer->GetUsed() <= m_pStreamBuffer->GetFree();
      m_pStreamBuffer->AddData(buffer->GetData(), buffer->GetUsed());
    }
  }
  buffer->Empty();
  // After lost bytes, no later frame boundary could be found.
  if (!fits) StopReading();
}

void CGameClient::PumpIncoming() {
  const CCriticalSection::Owner owner(m_ClientLock);
  // The limit bounds how long one pass holds the lock. Frames beyond it stay in the stream buffer.
  for (int i = 0; i < kMostFramesAPass; ++i) {
    m_pOutBuffer->Empty();
    ProcessDataStream(m_pStreamBuffer);
    if (m_pOutBuffer->GetUsed() == 0) break;
    const auto* body = reinterpret_cast<const char*>(m_pOutBuffer->GetData());
    // Loaded once, so that the pointer tested is also the one called if another thread changes the
    // hook.
    const PacketHook hook = m_pfnPacketHook;
    // The client lock is held here and isn't recursive, so a hook that takes messages or calls
    // setBufferEmpty would deadlock. Sending uses only the other lock.
    if (hook && hook(body, m_pOutBuffer->GetUsed())) continue;
    // The message has already left the stream, so a full queue loses it, and the flag reports that
    // to the main thread.
    if (m_PackQueue.size() >= kMostQueued || m_nQueuedBytes >= kMostQueuedBytes) {
      m_bStreamOverflow = true;
      break;
    }
    m_PackQueue.emplace_back(body, body + m_pOutBuffer->GetUsed());
    m_nQueuedBytes += m_pOutBuffer->GetUsed();
  }
  m_pOutBuffer->Empty();
}

// Moves the body of the first frame, if complete, into the empty m_pOutBuffer. Needs the client lock.
void CGameClient::ProcessDataStream(CIOBuffer* stream) {
  // Only whole blocks that haven't been decrypted yet are taken, because decrypting a block twice
  // would garble it. With 21 bytes used and 8 decrypted, 8 more are decrypted and 5 wait.
  const size_t arrived = (stream->GetUsed() - m_nDecrypted) / kBlock * kBlock;
  if (arrived > 0) {
    Decipher(stream->GetData() + m_nDecrypted, arrived);
    m_nDecrypted += arrived;
  }
  if (m_nDecrypted < kHeader) return;
  const size_t frame = GetMessageSize(stream);
  if (m_nDecrypted < frame) return;

  const uint8_t* body = stream->GetData() + kHeader;
  const size_t length = frame - kHeader;
  // An uncompressed body keeps this value and so takes the same path as one that can't be
  // inflated: it is copied unchanged.
  int result = Z_DATA_ERROR;
  if (headerOf(*stream) & kCompressed) {
    uLongf inflated = m_pOutBuffer->GetFree() - kHeader;
    result = uncompress(m_pOutBuffer->GetData(), &inflated, body, length);
    if (result == Z_OK) m_pOutBuffer->Use(inflated);
  }
  // A body that can't be inflated is passed on unchanged; one that inflates to too much is dropped.
  if (result != Z_OK && result != Z_BUF_ERROR) m_pOutBuffer->AddData(body, length);
  // `body` points into the stream, so the frame may only be removed after the copy. m_nDecrypted
  // shrinks with it, as it counts from the front of the buffer.
  stream->RemoveBuffer(frame);
  m_nDecrypted -= frame;
}

void CGameClient::Decipher(uint8_t* blocks, size_t length) const {
  if (m_bRC5Recv && m_RC5Key.size() >= kRc5Key) {
    rc5_key_st key;
    RC5_32_set_key(&key, kRc5Key, m_RC5Key.data(), kRc5Rounds);
    changeBlocks(blocks, length, [&](uint32_t* block) { RC5_32_decrypt(block, &key); });
  } else if (m_bDES && m_DESKey.size() >= kDesKey) {
    DES_ks key;
    DES_set_key(m_DESKey.data(), &key);
    changeBlocks(blocks, length, [&](uint32_t* block) { DES_encrypt1(block, &key, m_DesTable, 0); });
  }
}

// ---- Taking messages, on the main thread

const char* CGameClient::GetPackFromServer(size_t& length) {
  const CCriticalSection::Owner owner(m_ClientLock);
  m_Taken.clear();
  // Moving the message into m_Taken keeps the returned pointer valid after the lock is released,
  // whatever the reading thread does to the queue.
  while (m_Taken.empty() && !m_PackQueue.empty()) {
    m_Taken = std::move(m_PackQueue.front());
    m_PackQueue.pop_front();
    m_nQueuedBytes -= m_Taken.size();
  }
  // With the queue empty, the first frame in the stream is the oldest message left, so taking it
  // directly keeps the order.
  if (m_Taken.empty()) {
    m_pOutBuffer->Empty();
    ProcessDataStream(m_pStreamBuffer);
    m_Taken.assign(m_pOutBuffer->GetData(), m_pOutBuffer->GetData() + m_pOutBuffer->GetUsed());
    m_pOutBuffer->Empty();
  }
  length = m_Taken.size();
  return m_Taken.empty() ? nullptr : m_Taken.data();
}

size_t CGameClient::GetQueuedPackCount() {
  const CCriticalSection::Owner owner(m_ClientLock);
  return m_PackQueue.size();
}

bool CGameClient::ConsumeStreamOverflowFlag() {
  const CCriticalSection::Owner owner(m_ClientLock);
  return std::exchange(m_bStreamOverflow, false);
}

// ---- The rest

void CGameClient::ProcessCommand(CIOBuffer* buffer) {
  if (buffer->GetUsed() <= kHeader) return;
  const CCriticalSection::Owner owner(m_ClientLock);
  m_pOutBuffer->AddData(buffer->GetData() + kHeader, buffer->GetUsed() - kHeader);
}

// The length in the header doesn't count the header itself: 12 there means a frame of 16 bytes.
size_t CGameClient::GetMessageSize(const CIOBuffer* buffer) {
  return (headerOf(*buffer) & kLengthBits) + kHeader;
}

bool CGameClient::QueryInterface(void** out) {
  *out = this;
  return true;
}

// The count starts at 0, so a Release without an earlier AddRef does nothing.
void CGameClient::Release() {
  if (m_nReferences > 0 && --m_nReferences == 0) delete this;
}

CGameClient* GetGameClient() {
  // The static is initialized once, even if several threads call at the same time. As it is a
  // plain pointer, no destructor runs at exit.
  static CGameClient* const client = [] {
    auto* made = new CGameClient(256, 256, 524288, 8192, 0);
    made->Startup();
    return made;
  }();
  return client;
}
