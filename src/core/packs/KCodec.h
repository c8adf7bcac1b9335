#pragma once
// How packed settings files are compressed. A codec never writes beyond the room it is told.
#include <cstddef>
#include <cstdint>

struct TCodeInfo {
  char* data = nullptr;  // the text
  uint32_t dataLength = 0;
  char* pack = nullptr;  // the packed bytes
  uint32_t packLength = 0;
};

class KCodec {  // copies
 public:
  virtual ~KCodec() = default;
  virtual uint32_t GetPackLen(uint32_t dataLength) const;  // the room that packing may need
  // The length of the side that is filled tells its room before and its bytes afterwards.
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
