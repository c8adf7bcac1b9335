#pragma once
#include <string>

// The inverse of dataChecksum::SimplyDecrypt. Throws for a text that is too long, about 20 letters.
std::string scrambled(const std::string& plain);
