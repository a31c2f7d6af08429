/*
 * Decodes a player's name and falls back to the text as received.
 */
#include "game/profile/user/PlayerName.h"

#include <stdexcept>

#include "game/net/web/Ajax.h"

std::string ReadPlayerName(const std::string& name) {
  try {
    return Ajax::DecodeUtf(name);
  } catch (const std::logic_error&) {
    // std::logic_error includes std::invalid_argument and std::out_of_range; other exceptions
    // reach the caller.
    return name;
  }
}
