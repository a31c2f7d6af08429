#pragma once

#include <string>
#include <string_view>

namespace backend {

// Others read a player's name. It holds no marks and no escapes, nothing unseen, and no letters of two alphabets, with
// which it could pass for somebody else's.
bool IsValidName(const std::string& name);

// The same for all names that are hard to tell apart: "Player1" and "PIayer1", or Latin and Cyrillic letters.
std::string ConfusableFormOf(std::string_view name);
// Whether two names are equal or hard to tell apart, in whichever case.
bool AreConfusable(std::string_view one, std::string_view other);

}  // namespace backend
