#pragma once
#include <string>
#include <string_view>

// Keeps only letters and digits, in lower case and without accents: "Đại Sư" gives "daisu".
std::string foldSearchKey(std::string_view text);
