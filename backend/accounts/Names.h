#pragma once

#include <string>
#include <string_view>

namespace backend {

// Whether a player may have this name. It must not imitate another player's, so markup, escape sequences, invisible
// characters and mixed alphabets are not allowed.
bool IsValidName(const std::string& name);

// Returns the same text for all names that look alike, such as "Player1" and "PIayer1", or Latin and Cyrillic letters.
std::string ConfusableFormOf(std::string_view name);
// Whether two names are equal or look alike, ignoring case.
bool AreConfusable(std::string_view one, std::string_view other);

}  // namespace backend
