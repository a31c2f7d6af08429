#pragma once

#include <string>

// The longest text of a kind of chat, in UTF-16 units, as the servers count; the log shows it by its name.
struct ChatLimit {
  const char* name;
  size_t length;
};

// What a player writes to others, as it is sent: false for a text without anything but blanks; one that is too long
// loses its markup and is cut. `caller` begins the log lines.
bool PrepareChatText(std::string& text, const ChatLimit& limit, const char* caller);
