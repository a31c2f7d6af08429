#include "game/core/utils/UtilsText.h"

#include <algorithm>
#include <filesystem>
#include <ranges>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/describe/TypeInfo.h"
#include "engine/text/Unicode.h"
#include "engine/wire/Value.h"

using engine::Format;
using engine::Log;

engine::Vec3 StringToVector3::GetVector3(std::string_view rString) {
  engine::Vec3 vector;
  const std::string_view numbers = rString.size() > 2 ? rString.substr(1, rString.size() - 2) : "";
  if (!engine::TypeOf<engine::Vec3>().fromText(&vector, numbers)) {
    throw std::invalid_argument(Format("\"{0}\" is no vector", rString));
  }
  return vector;
}

namespace Utils {

std::string GetMoneyFormattedStr(int64_t money) {
  if (money < 1000) return std::to_string(money);
  if (money < 1'000'000) return Format("{0} {1:000}", money / 1000, money % 1000);
  return Format("{0} {1:000} {2:000}", money / 1'000'000, money / 1000 % 1000, money % 1000);
}

std::string Vector2ToStringPrecisely(engine::Vec2 v) {
  return Format("({0}, {1})", v.x, v.y);
}
std::string Vector3ToStringPrecisely(const engine::Vec3& v) {
  return Format("({0}, {1}, {2})", v.x, v.y, v.z);
}

std::string Truncate(std::string_view value, size_t maxLength) {
  return std::string(engine::CutUtf16(value, maxLength));
}

std::string StripBBCode(std::string_view text) {
  static const engine::Regex code(R"(\[.*?\])");
  return code.Replace(text, "");
}

bool DoesStringContainAnyCharacterExceptOfSpaces(std::string_view str) {
  return str.find_first_not_of(' ') != std::string_view::npos;
}

bool LatinStringValidation(std::string_view str) {
  return std::ranges::all_of(str, [](unsigned char c) { return c >= '/' && c <= 127; });
}

std::string ReplacePathSlashes(std::string path) {
  std::ranges::replace(path, '\\', '/');
  return path;
}

namespace {

std::vector<int> NumbersOf(std::string_view version) {
  std::vector<int> numbers;
  for (size_t i = 0; i < version.size();) {
    const size_t start = version.find_first_of("0123456789", i);
    if (start == std::string_view::npos) break;
    i = std::min(version.find_first_not_of("0123456789", start), version.size());
    numbers.push_back(std::stoi(std::string(version.substr(start, i - start))));
  }
  return numbers;
}

}  // namespace

int CompareVersion(std::string_view Version1, std::string_view Version2) {
  const std::vector<int> first = NumbersOf(Version1), second = NumbersOf(Version2);
  for (size_t i = 0; i < std::min(first.size(), second.size()); ++i) {
    if (first[i] != second[i]) return first[i] > second[i] ? 1 : -1;
  }
  return 0;
}

std::string WrapJsonArray(std::string_view json) {
  return R"({"items":)" + std::string(json) + "}";
}

void CutAndLog(std::string_view str, std::string_view logPrefix, size_t maxRowCharactersCount) {
  const size_t length = engine::CountUtf16(str);
  Log::Info("{0} [CutAndLog] START! Lenght={1}", logPrefix, length);
  if (str.empty()) {
    Log::Error("{0} [CutAndLog] 'str' is null or empty", logPrefix);
  } else if (length <= maxRowCharactersCount) {
    Log::Info("{0} chunk 1/1:\n{1}", logPrefix, str);
  } else {
    const size_t count = length / maxRowCharactersCount;
    // If the length is a multiple of `maxRowCharactersCount`, the last chunk is empty.
    for (size_t i = 0; i <= count || !str.empty(); ++i) {
      const std::string_view piece = engine::CutUtf16(str, maxRowCharactersCount);
      Log::Info("{0} chunk {1}/{2}:\n{3}", logPrefix, i, count, piece);
      str.remove_prefix(piece.size());
    }
  }
  Log::Info("{0} [CutAndLog] END! Lenght={1}", logPrefix, length);
}

std::string GetUserCode(int id) {
  const unsigned r = engine::Random::Range(0x1111, 0xFFFF);
  const std::string mark = Format("{0:X}", r);
  return Format("{0}{1:X}{2}", mark.substr(0, 2), static_cast<unsigned>(id) + r, mark.substr(2));
}

std::vector<std::string> GetFilenamesFromDirectory(const std::string& mainPath, std::string_view Extension) {
  const std::string ending = "." + std::string(Extension);
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(mainPath)) {
    const std::string path = entry.path().string();
    if (!entry.is_regular_file() || !path.ends_with(ending)) continue;
    names.push_back(path.substr(mainPath.size(), path.size() - mainPath.size() - ending.size()));
  }
  std::ranges::sort(names);
  return names;
}

engine::Vec3 FromHashtable(const engine::Dictionary& vectorHashtable) {
  return {vectorHashtable.Get<float>(1), vectorHashtable.Get<float>(2), vectorHashtable.Get<float>(3)};
}

}  // namespace Utils
