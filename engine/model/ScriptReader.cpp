/*
 * Runs a script like a small interpreter. Run moves the cursor `_at` from line to line, and
 * RunStatement handles control words itself and passes other verbs to ReadLine of the derived
 * class, which takes its words through the Read functions. Names live on the stack `_definitions`,
 * and a scope ends by cutting the stack back to its earlier size. Nested lines pass through
 * RunNested, where depth and cost are limited, and errors leave through Fail with the current
 * position.
 */
#include "engine/model/ScriptReader.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/TaskQueue.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

// A script that exceeds these limits probably uses itself, or repeats too much.
constexpr int kMaxRepeats = 10'000;
constexpr float kMaxNumber = 1e6f;      // its square and cube still fit into a float
// At 6 per line, a script can run at most 500,000 lines, counting every repetition.
constexpr size_t kMaxWork = 3'000'000,  // total cost, see AddCost
    kWorkOfALine = 6,                   // no limit, but the cost of running a line
    kMaxNameLength = 255;

// The cast is needed because std::isalpha is undefined for negative values, which a plain char can
// have.
bool IsLetter(char sign) {
  return std::isalpha(static_cast<unsigned char>(sign));
}
std::string_view LeadingName(std::string_view word) {
  size_t length = 0;
  while (length < word.size() && std::isalnum(static_cast<unsigned char>(word[length]))) ++length;
  return word.substr(0, length);
}
// "width=3" is an assignment. "width==3" is a comparison, and "=3" has no name.
bool IsAssignment(std::string_view word) {
  const std::string_view rest = word.substr(LeadingName(word).size());
  return rest.size() < word.size() && rest.starts_with('=') && !rest.starts_with("==");
}

}  // namespace

// --- lines

const Script& ScriptReader::Open(std::string_view path) {
  // DependOn comes before the check for an empty file, so that such a file is already among the
  // sources when the error is thrown.
  const Script* const script = FindScript(path);
  if (!script) Fail(Format("there is no {0}", path), path);
  DependOn(script->Path());
  // An editor may empty the file for a moment while it saves it. Because of this error, the game keeps the previous
  // version of the model or clips.
  if (script->Lines().empty()) Fail(Format("{0} is empty", path));
  return *script;
}

// Other threads read copies of their own instead of using Script::Load. The map keeps them alive,
// since bookmarks point into their lines, and also remembers a missing script as null.
const Script* ScriptReader::FindScript(std::string_view path) {
  if (TaskQueue::IsMainThread()) return Script::Load(path);
  const auto [own, isNew] = _ownScripts.try_emplace(std::string(path));
  if (isNew) own->second = Resources::ReadOwn<Script>(path);
  return own->second.get();
}

void ScriptReader::DependOn(const std::string& script) {
  if (std::ranges::find(_sources, script) == _sources.end()) _sources.push_back(script);
}

std::vector<Ref<Script>> ScriptReader::Load(const std::vector<std::string>& paths) {
  std::vector<Ref<Script>> scripts;
  for (const std::string& path : paths) scripts.emplace_back(Script::Load(path));
  return scripts;
}

void ScriptReader::AddCost(size_t work) {
  _totalWork += work;
  if (_totalWork > kMaxWork) Fail("it is too large, or repeats too much");
}

void ScriptReader::Include(std::string_view path) {
  const Script& script = Open(path);
  Run(script, script.Lines());
}

void ScriptReader::Run(const Script& script, const std::vector<Script::Line>& lines) {
  const Bookmark before = _at;
  for (const Script::Line& line : lines) {
    _at = {&script, &line};
    RunNested();
  }
  _at = before;
}

// Blocks, pieces and included files all come through here, so a script that uses itself fails at
// depth 101 instead of overflowing the stack.
void ScriptReader::RunNested() {
  if (++_depth > Script::kMaxNesting) Fail("it uses itself, or nests too deeply");
  AddCost(kWorkOfALine);
  RunStatement();
  --_depth;
}

void ScriptReader::RunBlock() {
  ExpectEnd();
  const size_t countBefore = _definitions.size();
  Run(*_at.script, _at.line->block);
  _definitions.resize(countBefore);
}

// Drops the position that `read` reaches, so the same words can be run again and again.
void ScriptReader::Revisit(const Bookmark& place, const std::function<void()>& read) {
  const Bookmark before = std::exchange(_at, place);
  read();
  _at = before;
}

void ScriptReader::RunStatement() {
  const std::string& verb = Peek();
  Skip();
  if (verb == "let" || verb == "param")
    return ReadAssignments(verb == "let" ? Assignment::Always : Assignment::UnlessGiven);
  if (verb == "if") return RunIf(ReadNumber() != 0);
  if (verb == "else") return RunIf(!_wasIfTrue);
  if (verb == "repeat") return RunRepeat();
  if (verb == "mirror") return RunMirror();
  if (verb == "use") return RunUse();
  if (verb == "define") {
    std::string name = ReadName();
    // Runs nothing yet. The bookmark stands after the name, where the default values begin, and
    // RunUse continues from there.
    _definitions.push_back({.name = std::move(name), .piece = _at});
    return;
  }
  if (verb == "include") {
    // Unlike a used piece, an included file has no scope of its own: its definitions stay visible
    // until the surrounding block ends.
    Include(_folder + ReadName());
  } else {
    ReadLine(verb);
  }
  ExpectEnd();
}

// Runs the rest of the line. If the line has ended, runs the block below it.
void ScriptReader::RunRest() {
  Revisit(_at, [this] { AtEnd() ? RunBlock() : RunNested(); });
}

void ScriptReader::RunIf(bool holds) {
  if (holds) RunRest();
  // Set after the block has run, because an `if` inside it overwrites the flag that a following
  // `else` needs.
  _wasIfTrue = holds;
  _at.word = _at.line->words.size();
}

void ScriptReader::RunRepeat() {
  const int count = ReadCount(kMaxRepeats);
  // Charged before the loop, so that nested repeats count even if their blocks are empty. A repeat
  // of 10,000 costs 60,000, a fiftieth of the limit.
  AddCost(count * kWorkOfALine);
  std::string counter = "i";
  Vec3 step, spin;
  while (true) {
    if (Take("as")) {
      counter = Peek();
      // ReadName only moves on, or fails at the end of the line. The counter keeps the word as
      // written, even if a definition would replace it.
      ReadName();
    } else if (Take("step")) {
      step = ReadVec3();
    } else if (Take("spin")) {
      spin = ReadVec3();
    } else if (!ReadOption()) {
      break;
    }
  }
  // The outer Within encloses all copies, the inner one places a single copy. With step 0.5 0 0
  // and spin 0 30 0, copy 2 is moved by 1 and turned by 60 degrees; copy 0 stays in place.
  Within({}, [&] {
    for (float i = 0; i < static_cast<float>(count); ++i) {
      const size_t countBefore = _definitions.size();
      Let(counter, i);
      Within(Mat4::TRS(step * i, Quat::Euler(spin * i), Vec3::One()), [this] { RunRest(); });
      _definitions.resize(countBefore);
    }
  });
}

void ScriptReader::RunMirror() {
  const int axis = ReadAxis();
  while (ReadOption()) {
  }
  const bool wasMirrored = _isMirrored;
  Within({}, [&] {
    // Runs the rest twice, the second time with the axis negated: for x, a point at 0.3 goes to
    // -0.3. The script can tell the passes apart by `side` or by names such as {L|R}, for which
    // the innermost mirror decides.
    for (const float side : {1.0f, -1.0f}) {
      const size_t countBefore = _definitions.size();
      Let("side", side);
      _isMirrored = side < 0;
      Mat4 place;
      place.m[axis][axis] = side;
      Within(place, [this] { RunRest(); });
      _definitions.resize(countBefore);
    }
  });
  _isMirrored = wasMirrored;
}

void ScriptReader::RunUse() {
  const std::string name = ReadName();
  const Definition* const defined = Find(name);
  // Copied, because `defined` points into `_definitions`, which may move when definitions are
  // added.
  const Bookmark piece = defined ? defined->piece : Bookmark();
  std::vector<Definition> given;
  while (!AtEnd()) {
    if (IsAssignment(Peek())) {
      // Kept apart until all are read, so that each value is worked out with the caller's names:
      // "a=b b=a" swaps two numbers.
      given.push_back(ReadAssignment());
    } else if (!ReadOption()) {
      ExpectEnd();
    }
  }
  Within({}, [&] {
    const size_t countBefore = _definitions.size();
    std::ranges::move(given, std::back_inserter(_definitions));
    // Marks which definitions this use has given. A nested use sets its own range and restores
    // this one afterwards, so its parameters ignore what the outer use was given.
    const size_t from = std::exchange(_givenFrom, countBefore), to = std::exchange(_givenTo, _definitions.size());
    ++_useDepth;
    if (piece.line) {
      Revisit(piece, [this] {
        // The words after the name in the `define` line are defaults, read anew at each use.
        ReadAssignments(Assignment::UnlessGiven);
        RunBlock();
      });
    } else {
      Include(_folder + name);
    }
    --_useDepth;
    _givenFrom = from;
    _givenTo = to;
    _definitions.resize(countBefore);
    // The piece's names are gone by now, so the block below the `use` line sees only those of the
    // caller, but it still runs inside the same Within.
    RunBlock();
  });
}

// --- names

void ScriptReader::Let(std::string name, Formula number) {
  _definitions.push_back({.name = std::move(name), .number = std::move(number)});
}

// Searches from the end, so that inner definitions hide outer ones. The pointer is valid only
// until `_definitions` changes.
const ScriptReader::Definition* ScriptReader::Find(std::string_view name) const {
  for (size_t i = _definitions.size(); i-- > 0;) {
    if (_definitions[i].name == name) return &_definitions[i];
  }
  return nullptr;
}

ScriptReader::Definition ScriptReader::ReadAssignment() {
  const std::string_view word = Peek();
  if (!IsAssignment(word) || word.ends_with('=')) Fail(Format("\"{0}\" where name=value belongs", word));
  Skip();
  Definition definition{.name = std::string(LeadingName(word))};
  const std::string_view value = word.substr(definition.name.size() + 1);
  const Definition* const first = Find(LeadingName(value));
  // "w=wide*2" is a number if `wide` is one, and "h=sin(30)" is one because of its bracket.
  // "paint=red" is a word unless `red` is a number, and values that start with # or { are words
  // too.
  const bool isNumber = IsLetter(value[0]) ? (first && first->number) || value.find('(') != value.npos
                                           : value[0] != '#' && value[0] != '{';
  if (isNumber) {
    definition.number = Parse(value);
  } else {
    definition.word = NameOf(value);
  }
  return definition;
}

void ScriptReader::ReadAssignments(Assignment kind) {
  while (!AtEnd()) {
    if (Take(",")) continue;
    Definition definition = ReadAssignment();
    // Worked out anew for each assignment, since push_back may move the elements. New definitions
    // go behind the range, so its indices stay right.
    const auto first = _definitions.begin() + _givenFrom, last = _definitions.begin() + _givenTo;
    const bool isGiven = std::ranges::find(first, last, definition.name, &Definition::name) != last;
    if (kind == Assignment::Always || !isGiven) _definitions.push_back(std::move(definition));
  }
}

std::string ScriptReader::NameOf(std::string_view word) const {
  if (word.size() > kMaxNameLength) Fail("a name is too long");
  // Without a { the second search starts at npos and finds nothing, so the word counts as plain.
  // It is then replaced only by a definition that holds a word, not by a number.
  const size_t open = word.find('{'), close = word.find('}', open);
  if (close == word.npos) {
    const Definition* const definition = Find(word);
    return definition && !definition->word.empty() ? definition->word : std::string(word);
  }
  const std::string_view inner = word.substr(open + 1, close - open - 1), after = word.substr(close + 1);
  std::string filled;
  // With i = 2, "Wheel{i}" becomes "Wheel2" and "Wheel{i+1}" becomes "Wheel3". "Arm{L|R}" becomes
  // "ArmL", or "ArmR" on the mirrored side.
  if (const size_t bar = inner.find('|'); bar != inner.npos) {
    filled = _isMirrored ? inner.substr(bar + 1) : inner.substr(0, bar);
  } else if (const Definition* const definition = Find(inner); definition && !definition->word.empty()) {
    filled = definition->word;
  } else {
    filled = std::to_string(RoundToInt(Parse(inner).At()));
  }
  std::string name =
      std::string(word.substr(0, open)) + filled + (after.find('{') == after.npos ? std::string(after) : NameOf(after));
  if (name.size() > kMaxNameLength) Fail("a name is too long");
  return name;
}

// --- words

const std::string& ScriptReader::Peek() const {
  // An empty result means the end of the line, because Split never stores an empty word.
  static const std::string none;
  return AtEnd() ? none : _at.line->words[_at.word];
}

bool ScriptReader::Take(std::string_view word) {
  if (Peek() != word) return false;
  Skip();
  return true;
}

// Tells whether the next word starts a number, without taking it. "-0.5", "(a+1)" and "sin(30)"
// do; "sin" alone does so only if it is defined as a number.
bool ScriptReader::HasNumber() const {
  const std::string& word = Peek();
  if (word.empty()) return false;
  if (!IsLetter(word[0])) return std::string_view("0123456789.-(").find(word[0]) != std::string_view::npos;
  if (IsAssignment(word)) return false;
  const std::string_view name = LeadingName(word);
  const Definition* const definition = Find(name);
  return (definition && definition->number) || (Formula::IsFunction(name) && name.size() < word.size());
}

Formula ScriptReader::Parse(std::string_view text) const {
  try {
    return Formula::Parse(text, [this](std::string_view name) {
      const Definition* const definition = Find(name);
      return definition && definition->number ? &*definition->number : nullptr;
    });
  } catch (const std::invalid_argument& error) {
    // Turns the parser's exception into a ScriptError that names the script and line.
    Fail(error.what());
  }
}

Formula ScriptReader::ReadFormula() {
  if (AtEnd()) Fail("a number is missing");
  Formula formula = Parse(Peek());
  Skip();
  return formula;
}

float ScriptReader::ReadNumber() {
  const Formula formula = ReadFormula();
  if (!formula.IsConstant()) Fail("this number cannot change with the time");
  if (std::fabs(formula.At()) > kMaxNumber) Fail("a number is too large");
  return formula.At();
}

int ScriptReader::ReadCount(int max) {
  const float count = ReadNumber();
  // Checked before rounding, so -0.4 fails instead of becoming 0.
  if (count < 0 || count > static_cast<float>(max)) Fail(Format("{0} is not within 0 to {1}", count, max));
  return RoundToInt(count);
}

Vec3 ScriptReader::ReadVec3() {
  // The braces matter: they guarantee evaluation from left to right, which the arguments of an
  // ordinary call do not.
  return {ReadNumber(), ReadNumber(), ReadNumber()};
}

int ScriptReader::ReadAxis() {
  if (Take("x")) return 0;
  if (Take("y")) return 1;
  if (!Take("z")) Fail("x, y or z is missing");
  return 2;
}

std::string ScriptReader::ReadName() {
  if (AtEnd()) Fail("a name is missing");
  std::string name = NameOf(Peek());
  Skip();
  return name;
}

void ScriptReader::ExpectEnd() const {
  if (!AtEnd()) Fail(Format("\"{0}\" means nothing here", Peek()));
}

// Reports the line at the cursor, which within a piece is the piece's own line and not that of its
// `use`. Before the first Run there is no line, and the message has no position.
void ScriptReader::Fail(std::string_view reason, std::string_view missingScript) const {
  const std::string where = _at.line ? Format("{0}, line {1}: ", _at.script->Path(), _at.line->number) : "";
  throw ScriptError(Format("{0}{1}", where, reason), std::string(missingScript));
}

}  // namespace engine
