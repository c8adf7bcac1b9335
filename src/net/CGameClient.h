#pragma once
#include <atomic>
#include <deque>
#include <vector>

#include "core/settings/Settings.h"
#include "net/CSocketClient.h"

// A connection to a game server. It sends and receives whole messages as encrypted frames.
//
// A frame is a little-endian header (bits 0 to 23: the number of bytes that follow; bit 30: the body is
// compressed; bit 31: sent by the client), the message, and zero padding to a multiple of 8 bytes. Each
// 8-byte block, including the header, is encrypted separately with RC5 or DES.
//
// The main thread connects, stops, sends and takes messages. The reading thread decrypts the stream and
// splits it into messages.
class CGameClient : public CSocketClient {
 public:
  // Sees every message first, on the reading thread. Returns true to consume it. It may send, but must not
  // take messages.
  using PacketHook = bool (*)(const char* body, size_t length);

  CGameClient(size_t maxFreeSocketBuffers, size_t maxFreeStreamBuffers, size_t streamBufferSize,
              size_t socketBufferSize, int alwaysRead);
  ~CGameClient() override;

  bool Startup();   // starts the reading thread; call it once
  bool Shutdown();  // stops the thread; setBreakTheead(false) and Startup restart it
  bool Cleanup(int keepOpen);

  // To switch servers: StopConnections, setBufferEmpty, set the ciphers, FsGameServerConnectTo, then send.
  bool FsGameServerConnectTo(const std::string& host, uint16_t port);  // a dotted address; blocks up to 5 s
  void setBufferEmpty();                                               // discards all received data

  // Returns false if the data is empty, longer than the socket buffer size minus 4, or there is no
  // connection. Any thread.
  bool SendPackToServer(const void* data, const size_t& length);
  bool SendMsg(const void* data, int length) { return length > 0 && SendPackToServer(data, length); }
  template <class Record>
  bool Send(const Record& record) {
    static_assert(std::is_trivially_copyable_v<Record> && alignof(Record) == 1, "declare it packed");
    return SendPackToServer(&record, sizeof record);
  }

  // Returns the oldest message, valid until the next call, or null if none is ready.
  const char* GetPackFromServer(size_t& length);
  size_t GetQueuedPackCount();
  bool ConsumeStreamOverflowFlag();  // true once after messages were lost to a full queue

  static size_t GetMessageSize(const CIOBuffer*);

  // Nothing calls these.
  void ProcessCommand(CIOBuffer*);
  static size_t GetMinimumMessageSize() { return 4; }
  bool QueryInterface(void** out);
  void AddRef() { ++m_nReferences; }
  void Release();

  std::mutex m_ConnectTurn;  // of `Connecting`: an abandoned attempt ends before the next one begins
  std::atomic<bool> m_bConnected{false};
  std::atomic<PacketHook> m_pfnPacketHook{nullptr};

  // Uses RC5 if enabled, else DES if enabled, else no encryption. Change keys only while they aren't in use.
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

  CCriticalSection m_ClientLock;  // guards the members below, up to the queue
  CIOBuffer* m_pOutBuffer;        // the message being assembled
  CIOBuffer* m_pStreamBuffer;     // received bytes not yet split into messages
  size_t m_nDecrypted = 0;        // decrypted bytes in m_pStreamBuffer
  bool m_bStreamOverflow = false;
  std::deque<std::vector<char>> m_PackQueue;
  size_t m_nQueuedBytes = 0;

  std::vector<char> m_Taken;  // the message last returned by GetPackFromServer
};

// The newer client's connection. The first call creates it and starts its reading thread.
CGameClient* GetGameClient();

// The older client's connections; null while they don't exist.
extern CGameClient* g_pClient;  // to its game server
extern CGameClient* nAcclient;  // to its account server
