#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/Math.h"

namespace engine {
class Dictionary;
}

// Two amounts as parts of their sum.
struct Ratio {
  float ratioA = 0, ratioB = 0;
  std::string ToString() const { return engine::Format("Ratio a={0}:b={1}", ratioA, ratioB); }
};

namespace StringToVector3 {

// Of "(1.5, 2, 0)", in any brackets. std::invalid_argument for a text without three numbers.
engine::Vec3 GetVector3(std::string_view rString);

}  // namespace StringToVector3

// Texts and numbers.
namespace Utils {

std::string GetMoneyFormattedStr(int64_t money);  // "1 234 567"
std::string Vector2ToStringPrecisely(engine::Vec2 v);
std::string Vector3ToStringPrecisely(const engine::Vec3& v);     // "(1.5, 2, 0)"
std::string Truncate(std::string_view value, size_t maxLength);  // in UTF-16 units, as the servers count
std::string StripBBCode(std::string_view text);                  // without "[b]" and its like
bool DoesStringContainAnyCharacterExceptOfSpaces(std::string_view str);
bool LatinStringValidation(std::string_view str);  // letters, digits, underscores and a few marks, but no blanks
std::string ReplacePathSlashes(std::string path);  // "\" to "/"
// -1, 0 or 1. Numbers that only one version has do not count: "1.2" equals "1.2.5".
int CompareVersion(std::string_view Version1, std::string_view Version2);
std::string WrapJsonArray(std::string_view json);  // {"items":json}
// Logs a long text in pieces.
void CutAndLog(std::string_view str, std::string_view logPrefix, size_t maxRowCharactersCount);
// A code for the player to show; another one for every call.
std::string GetUserCode(int id);
// The files below a folder with this ending, without the folder and the ending, by name.
std::vector<std::string> GetFilenamesFromDirectory(const std::string& mainPath, std::string_view Extension);
// A vector as the realtime servers send it, under the keys 1, 2 and 3.
engine::Vec3 FromHashtable(const engine::Dictionary& vectorHashtable);

inline Ratio CalculateRatio(float a, float b) {
  return {a / (a + b), b / (a + b)};
}

}  // namespace Utils
