/*
 * Packs and unpacks text buffers, by plain copying in the base class and by LZO in KCodecLzo, with
 * one TCodeInfo carrying both buffers and their lengths.
 */
#include "core/packs/KCodec.h"

#include <lzo/lzo1x.h>

#include <cstring>
#include <vector>

// For 1,000 bytes this gives 1,000 + 100 + 1,024 = 2,124.
uint32_t KCodec::GetPackLen(uint32_t dataLength) const { return dataLength + dataLength / 10 + 1'024; }

bool KCodec::Encode(TCodeInfo& info) {
  if (info.packLength < info.dataLength) return false;
  if (info.dataLength > 0) std::memcpy(info.pack, info.data, info.dataLength);
  info.packLength = info.dataLength;
  return true;
}

bool KCodec::Decode(TCodeInfo& info) {
  if (info.dataLength < info.packLength) return false;
  if (info.packLength > 0) std::memcpy(info.data, info.pack, info.packLength);
  info.dataLength = info.packLength;
  return true;
}

bool KCodecLzo::Encode(TCodeInfo& info) {
  // lzo1x_1_compress takes no output limit, so the worst case must fit before it starts.
  if (info.packLength < GetPackLen(info.dataLength)) return false;
  // A vector of lzo_align_t gives LZO the alignment it needs, and the extra element makes up for
  // the rounded-down division.
  std::vector<lzo_align_t> work(LZO1X_1_MEM_COMPRESS / sizeof(lzo_align_t) + 1);
  lzo_uint length = info.packLength;
  const int result = lzo1x_1_compress(reinterpret_cast<const lzo_bytep>(info.data), info.dataLength,
                                      reinterpret_cast<lzo_bytep>(info.pack), &length, work.data());
  info.packLength = static_cast<uint32_t>(length);
  return result == LZO_E_OK;
}

bool KCodecLzo::Decode(TCodeInfo& info) {
  lzo_uint length = info.dataLength;
  // The safe variant takes `length` as the capacity and fails rather than write past it.
  const int result = lzo1x_decompress_safe(reinterpret_cast<const lzo_bytep>(info.pack), info.packLength,
                                           reinterpret_cast<lzo_bytep>(info.data), &length, nullptr);
  info.dataLength = result == LZO_E_OK ? static_cast<uint32_t>(length) : 0;
  return result == LZO_E_OK;
}

void g_InitCodec(KCodec*& out, int kind) {
  out = kind == kCodecStored ? new KCodec : kind == kCodecLzo ? new KCodecLzo : nullptr;
}

void g_FreeCodec(KCodec*& codec, int) {
  delete codec;
  codec = nullptr;
}
