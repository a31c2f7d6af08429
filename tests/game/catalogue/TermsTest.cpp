#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/storage/Resources.h"
#include "engine/text/Localisation.h"

using namespace engine;
namespace fs = std::filesystem;

// A term without a text is displayed as its key. Code contains complete terms and prefixes that it completes; templates
// and scenes contain complete terms. A lower-case letter after the slash distinguishes terms from the paths of
// templates and sprites.
TEST(Terms, ThatCodeAndScreensNameHaveTexts) {
  const std::vector<std::string> terms = Localisation::Terms();
  std::set<std::string_view> folders;
  for (const std::string& term : terms) folders.insert(std::string_view(term).substr(0, term.find('/') + 1));
  const auto hasText = [&](std::string_view name) {
    const auto first = std::ranges::lower_bound(terms, name);
    return first != terms.end() && first->starts_with(name);
  };

  const fs::path assets = Resources::Root();
  int found = 0;
  for (const fs::path& folder : {assets.parent_path() / "game", assets / "templates", assets / "scenes"}) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      const std::string kind = entry.path().extension();
      if (kind != ".cpp" && kind != ".h" && kind != ".json") continue;
      std::ifstream file(entry.path());
      const std::string text(std::istreambuf_iterator<char>(file), {});
      for (size_t stroke = text.find('/'); stroke != std::string::npos; stroke = text.find('/', stroke + 1)) {
        size_t start = stroke, end = stroke + 1;
        while (start > 0 && std::isalpha(static_cast<unsigned char>(text[start - 1]))) --start;
        while (end < text.size() && (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_')) ++end;
        const bool isQuoted = start > 0 && text[start - 1] == '"' && end < text.size();
        if (!isQuoted || !std::islower(static_cast<unsigned char>(text[stroke + 1]))) continue;
        const std::string_view name = std::string_view(text).substr(start, end - start);
        if ((text[end] != '"' && text[end] != '{') || !folders.contains(name.substr(0, stroke + 1 - start))) continue;
        EXPECT_TRUE(hasText(name)) << name << " in " << entry.path();
        ++found;
      }
    }
  }
  EXPECT_GT(found, 1000);
}
