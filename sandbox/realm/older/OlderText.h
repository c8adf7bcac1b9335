#pragma once
#include <string>

namespace realm {

// A name that the client has sent in UTF-8, or in TCVN3, the code page of its data.
std::string toUtf8(const std::string& name);

}  // namespace realm
