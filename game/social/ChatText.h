#pragma once

#include <string>

// The maximum length of a chat line in UTF-16 units, as the servers count it. `name` is for the log.
struct ChatLimit {
  const char* name;
  size_t length;
};

// Prepares a chat line for sending. Returns false if it is blank. Removes the markup of a text that is too long, and
// cuts it. Log lines begin with `caller`.
bool PrepareChatText(std::string& text, const ChatLimit& limit, const char* caller);
