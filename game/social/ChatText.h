#pragma once

#include <string>

// What a player writes to others, as it is sent: false for a text without anything but blanks; one that is longer than
// the limit (in UTF-16 units, as the servers count) loses its markup and is cut. `caller` begins the log lines.
bool PrepareChatText(std::string& text, size_t limit, const char* caller);
