#pragma once
#include <atomic>
#include <deque>
#include <vector>

#include "core/settings/Settings.h"
#include "net/CSocketClient.h"

// A connection to a server of the game: whole messages in and out, on the wire as enciphered frames.
//
// A frame is a little-endian header (bits 0 to 23: the bytes that follow; bit 30: the body is compressed; bit
// 31: the client sent it), the message, and zeros up to a multiple of 8 bytes. Each 8 bytes are enciphered by
// themselves, header included, with RC5 or DES.
//
// The main thread sends and takes messages, connects and stops; the reading thread deciphers and cuts.
class CGameClient : public CSocketClient {
 public:
  // Gets every message first, on the reading thread; true: it is done with. It may send, and must take
  // nothing.
  using PacketHook = bool (*)(const char* body, size_t length);

  CGameClient(size_t maxFreeSocketBuffers, size_t maxFreeStreamBuffers, size_t streamBufferSize,
              size_t socketBufferSize, int alwaysRead);
  ~CGameClient() override;

  bool Startup();   // begins to read; once
  bool Shutdown();  // ends that; after setBreakTheead(false) and Startup it goes on
  bool Cleanup(int keepOpen);

  // One login or game server after the other: StopConnections, setBufferEmpty, ciphers,
  // FsGameServerConnectTo, send.
  bool FsGameServerConnectTo(const std::string& host, uint16_t port);  // a dotted address; blocks up to 5 s
  void setBufferEmpty();                                               // forgets all that was received

  // False: nothing to send, longer than the socket buffers less 4 bytes, or not connected. Any thread.
  bool SendPackToServer(const void* data, const size_t& length);
  bool SendMsg(const void* data, int length) { return length > 0 && SendPackToServer(data, length); }
  template <class Record>
  bool Send(const Record& record) {
    static_assert(std::is_trivially_copyable_v<Record> && alignof(Record) == 1, "declare it packed");
    return SendPackToServer(&record, sizeof record);
  }

  // The oldest message; null: none is ready. It lasts until the next call.
  const char* GetPackFromServer(size_t& length);
  size_t GetQueuedPackCount();
  bool ConsumeStreamOverflowFlag();  // true once after messages were lost because nobody took them

  // Nothing calls these.
  void ProcessCommand(CIOBuffer*);
  static size_t GetMinimumMessageSize() { return 4; }
  static size_t GetMessageSize(const CIOBuffer*);
  bool QueryInterface(void** out);
  void AddRef() { ++m_nReferences; }
  void Release();

  std::atomic<bool> m_bConnected{false};
  std::atomic<PacketHook> m_pfnPacketHook{nullptr};

  // RC5 where it is switched on, else DES if that is on, else plain. Change keys only while they aren't in
  // use.
  std::atomic<bool> m_bRC5Recv{true}, m_bRC5Send{true}, m_bDES{false};
  std::vector<uint8_t> m_RC5Key;  // 16 bytes
  std::vector<uint8_t> m_DESKey;  // 8 bytes

 protected:
  void OnStartConnections() override { m_bConnected = true; }
  void OnStopConnections() override { m_bConnected = false; }
  void ReadCompleted(CIOBuffer*) override;
  void PumpIncoming() override;

 private:
  void ProcessDataStream(CIOBuffer* stream);
  void Decipher(uint8_t* blocks, size_t length) const;
  bool Encipher(uint8_t* blocks, size_t length) const;

  std::atomic<uint64_t> m_nReferences{0};
  Allocator m_StreamPool;
  const DesTable m_DesTable;
  CCriticalSection m_SendLock;

  CCriticalSection m_ClientLock;  // guards what follows, up to the queue
  CIOBuffer* m_pOutBuffer;        // the message being cut
  CIOBuffer* m_pStreamBuffer;     // not cut yet
  size_t m_nDecrypted = 0;        // so many bytes of the stream are deciphered
  bool m_bStreamOverflow = false;
  std::deque<std::vector<char>> m_PackQueue;
  size_t m_nQueuedBytes = 0;

  std::vector<char> m_Taken;  // what GetPackFromServer handed out
};

// The one connection of the newer client, made and reading since the first call.
CGameClient* GetGameClient();

// Those of the older client; null while there are none.
extern CGameClient* g_pClient;  // to its game server
extern CGameClient* nAcclient;  // to its account server
