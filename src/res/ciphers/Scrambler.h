#pragma once
// A word-wise XOR scrambler. Each call also advances the key, so the same starting key undoes a call.
#include <cstdint>

bool ZRT_DecodeEncode(uint32_t size, uint8_t* data, uint32_t* key);
bool ZRT_DecodeEncode_New(uint32_t size, uint8_t* data, uint32_t* key);  // sets each word's last byte only
bool ZRT_DecodeEncode_ASM(uint32_t size, uint8_t* data, uint32_t* key);  // leaves all as it is
