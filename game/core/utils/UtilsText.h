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

// Two amounts as fractions of their sum.
struct Ratio {
  float ratioA = 0, ratioB = 0;
  std::string ToString() const { return engine::Format("Ratio a={0}:b={1}", ratioA, ratioB); }
};

namespace StringToVector3 {

// Parses "(1.5, 2, 0)", with any brackets. Throws std::invalid_argument if there are not three numbers.
engine::Vec3 GetVector3(std::string_view rString);

}  // namespace StringToVector3

// Helpers for texts and numbers.
namespace Utils {

std::string GetMoneyFormattedStr(int64_t money);  // "1 234 567"
std::string Vector2ToStringPrecisely(engine::Vec2 v);
std::string Vector3ToStringPrecisely(const engine::Vec3& v);     // "(1.5, 2, 0)"
std::string Truncate(std::string_view value, size_t maxLength);  // `maxLength` is in UTF-16 units, as on the servers
std::string StripBBCode(std::string_view text);                  // removes tags such as "[b]"
bool DoesStringContainAnyCharacterExceptOfSpaces(std::string_view str);
bool LatinStringValidation(std::string_view str);  // letters, digits, underscores and a few others, but no spaces
std::string ReplacePathSlashes(std::string path);  // "\" to "/"
// Returns -1, 0 or 1. Ignores numbers that only one version has: "1.2" equals "1.2.5".
int CompareVersion(std::string_view Version1, std::string_view Version2);
std::string WrapJsonArray(std::string_view json);  // {"items":json}
// Logs a long text in several messages.
void CutAndLog(std::string_view str, std::string_view logPrefix, size_t maxRowCharactersCount);
// Encodes a player id for display. The result is different for each call.
std::string GetUserCode(int id);
// Returns the sorted paths of all files with this extension below the folder, without the folder's path and the
// extension.
std::vector<std::string> GetFilenamesFromDirectory(const std::string& mainPath, std::string_view Extension);
// Reads a vector in the realtime servers' format, with the keys 1, 2 and 3.
engine::Vec3 FromHashtable(const engine::Dictionary& vectorHashtable);

inline Ratio CalculateRatio(float a, float b) {
  return {a / (a + b), b / (a + b)};
}

}  // namespace Utils
