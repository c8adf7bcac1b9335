#pragma once
// MD5 and CRC-32.
#include <cstddef>
#include <cstdint>

class Stream;

// Incremental MD5.
struct md5_state_s {
  uint32_t count[2];  // bits so far, low word first
  uint32_t abcd[4];
  uint8_t buf[64];
};
void md5_init(md5_state_s*);
void md5_append(md5_state_s*, const void* data, int length);
void md5_finish(md5_state_s*, uint8_t digest[16]);

// The same, under the names that the newer code uses.
struct Md5Context {
  uint32_t state[4];
  uint32_t count[2];
  uint8_t buffer[64];
};
void MD5Init(Md5Context*);
void MD5Update(Md5Context*, const void* data, uint32_t length);
void MD5Final(uint8_t digest[16], Md5Context*);

int MD5String(const char* text, uint8_t digest[16]);  // without the terminating NUL
int MD5Data(const void* data, uint32_t length, uint8_t digest[16]);
// Returns false if the file can't be opened (the digest is then unchanged) or can't be read completely.
bool MD5File(const char* path, uint8_t digest[16]);

// These invert neither the initial value nor the result: callers start with kCrcStart and use the result as
// is.
constexpr uint32_t kCrcStart = 0xFFFFFFFF;
uint32_t calculateCRC(const void* data, long length, uint32_t crc);
uint32_t calculateCRCStream(Stream*, uint32_t crc);  // reads the whole stream, then rewinds it
