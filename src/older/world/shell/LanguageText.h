#pragma once
#include <string>

// A text of the interface by its key, from the file `language_mobile`. "" for a missing key. Main thread.
const std::string& languageText(const char* key);
