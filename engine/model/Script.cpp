/*
 * Parses indented text into a tree of lines and notices when the files behind it change. The first
 * Load hooks CheckRegularly into the frame loop, and each loaded script is listed once in Loaded.
 * Every half second or so, while the renderer is open, ForgetChanged compares the write times,
 * unloads what differs and raises OnChanged once for the whole batch.
 */
#include "engine/model/Script.h"

#include <sys/stat.h>

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Resources.h"

namespace engine {

// constinit rules out initialisation at run time, so initialisers in other source files can
// already add handlers.
constinit Event<> Script::OnChanged;

namespace {

constexpr float kSecondsBetweenChecks = 0.5f;

std::vector<Ref<Script>>& Loaded() {
  static auto& loaded = *new std::vector<Ref<Script>>;
  return loaded;
}

int64_t WrittenAt(const std::string& file) {
  struct stat state {};
  if (stat(file.c_str(), &state) != 0) return 0;
  return state.st_mtim.tv_sec * 1'000'000'000 + state.st_mtim.tv_nsec;
}

// Splits a line into words at blanks and commas, except within brackets.
void Split(std::string_view text, std::vector<std::string>& words) {
  // Appends to `words`, so that a continued line grows. Blanks within brackets are dropped and
  // commas there are kept: "a (b, 2),c" becomes "a", "(b,2)", "," and "c".
  std::string word;
  int depth = 0;
  for (const char sign : text) {
    depth += (sign == '(') - (sign == ')');
    const bool isBlank = sign == ' ' || sign == '\t' || sign == '\r';
    if (depth > 0 || (!isBlank && sign != ',')) {
      if (!isBlank) word += sign;
      continue;
    }
    if (!word.empty()) words.push_back(std::exchange(word, {}));
    if (sign == ',') words.emplace_back(",");
  }
  if (!word.empty()) words.push_back(std::move(word));
}

void CheckRegularly() {
  static float lastCheck = 0;
  // The absolute difference makes the check work again even if the clock jumps back.
  if (!Renderer::IsOpen() || std::fabs(Time::UnscaledNow() - lastCheck) < kSecondsBetweenChecks) return;
  lastCheck = Time::UnscaledNow();
  Script::ForgetChanged();
}

}  // namespace

Script::Script(std::string_view text) {
  struct Open {
    size_t indent;
    Line* line;
  };
  std::vector<Open> open;  // the last line that was read, preceded by all lines below which it is indented
  for (int number = 1; !text.empty(); ++number) {
    const size_t end = std::min(text.find('\n'), text.size());
    const std::string_view row = text.substr(0, std::min(end, text.substr(0, end).find("//")));
    text.remove_prefix(std::min(end + 1, text.size()));
    const size_t indent = row.find_first_not_of(" \t\r");
    if (indent == row.npos) continue;
    // A trailing comma continues the line: the next row adds its words whatever its indentation,
    // and the line keeps the number of its first row.
    if (open.empty() || open.back().line->words.back() != ",") {
      while (!open.empty() && (open.back().indent >= indent || open.size() > kMaxNesting)) open.pop_back();
      // Adding to a block may move its lines, but `open` holds no pointer to them by now: earlier
      // lines of the same block have been popped.
      std::vector<Line>& block = open.empty() ? _lines : open.back().line->block;
      open.push_back({indent, &block.emplace_back(Line{number})});
    }
    Split(row, open.back().line->words);
  }
}

const bool Script::_isKnown = [] {
  Resources::RegisterReader(typeid(Script), {".model", ".clips"},
                            [](const std::string& bytes, const std::string& file) -> std::unique_ptr<Asset> {
                              auto script = std::make_unique<Script>(bytes);
                              script->_file = file;
                              script->_writtenAt = WrittenAt(file);
                              return script;
                            });
  return true;
}();

Script* Script::Load(std::string_view path) {
  [[maybe_unused]] static const bool isWatched = (FrameLoop::OnInput.Add(&CheckRegularly), true);
  Script* const script = Resources::Load<Script>(path);
  if (script && !std::exchange(script->_isWatched, true)) {
    // Unloading leaves null references behind. Without this the list would grow with every reload.
    std::erase(Loaded(), nullptr);
    Loaded().emplace_back(script);
  }
  return script;
}

void Script::ForgetChanged() {
  bool hasChanged = false;
  for (const Ref<Script>& script : Loaded()) {
    if (!script) continue;
    // 0: the file is missing, perhaps only for a moment while an editor saves it.
    const int64_t writtenAt = WrittenAt(script->_file);
    // Any difference counts, not just a later time, so restoring an older copy of the file is
    // noticed too.
    if (writtenAt == 0 || writtenAt == script->_writtenAt) continue;
    Resources::Unload(script.Get());
    hasChanged = true;
  }
  // Raised after the loop, because a handler may call Load, which changes the list that the loop
  // walks through.
  if (hasChanged) OnChanged();
}

}  // namespace engine
