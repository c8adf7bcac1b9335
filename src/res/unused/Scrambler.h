#pragma once
// A word-wise XOR scrambler. Each call advances the key. A second call with the same initial key undoes the
// first.
#include <cstdint>

bool ZRT_DecodeEncode(uint32_t size, uint8_t* data, uint32_t* key);
bool ZRT_DecodeEncode_New(uint32_t size, uint8_t* data, uint32_t* key);  // sets each word's last byte only
bool ZRT_DecodeEncode_ASM(uint32_t size, uint8_t* data, uint32_t* key);  // changes nothing
