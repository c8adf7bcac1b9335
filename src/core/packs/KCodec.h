#pragma once
// Compression of packed settings files. A codec never writes beyond the given buffer size.
#include <cstddef>
#include <cstdint>

struct TCodeInfo {
  char* data = nullptr;  // the text
  uint32_t dataLength = 0;
  char* pack = nullptr;  // the packed bytes
  uint32_t packLength = 0;
};

class KCodec {  // the base class copies without compressing
 public:
  virtual ~KCodec() = default;
  virtual uint32_t GetPackLen(uint32_t dataLength) const;  // the worst-case packed size
  // The length of the output side is its capacity before the call and the bytes written after it.
  virtual bool Encode(TCodeInfo&);
  virtual bool Decode(TCodeInfo&);
};

class KCodecLzo : public KCodec {  // LZO1X-1
 public:
  bool Encode(TCodeInfo&) override;
  bool Decode(TCodeInfo&) override;
};

enum CodecKind { kCodecStored = 0, kCodecLzo = 2 };
void g_InitCodec(KCodec*& out, int kind);  // null for any other kind
void g_FreeCodec(KCodec*& codec, int kind);
