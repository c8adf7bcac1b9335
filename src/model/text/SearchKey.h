#pragma once
#include <string>
#include <string_view>

// Keeps only letters and digits, in lower case and without accents: "Đại Sư" gives "daisu".
std::string foldSearchKey(std::string_view text);

// The same for names that differ only in capitals and in which letter of a syllable has the tone. Keyboards
// write "ThúyKiều" or "ThuýKiều".
std::string nameKey(std::string_view name);
