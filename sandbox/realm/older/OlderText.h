#pragma once
#include <string>

namespace realm {

// A name that the client has sent, which may be in the code page of its data.
std::string toUtf8(const std::string& name);

}  // namespace realm
