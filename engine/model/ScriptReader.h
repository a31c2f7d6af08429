#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/base/Math.h"
#include "engine/model/Formula.h"
#include "engine/model/Script.h"

namespace engine {

// Interprets the statements that models and clips have in common: names, conditions, repetitions, mirrors, and pieces
// (blocks of lines that can be inserted by name). A derived class reads all other lines. Throws ScriptError. Can be
// used on any thread.
class ScriptReader {
 public:
  virtual ~ScriptReader() = default;

  // References to all scripts that were read. If one of them becomes null, its file has changed, and what was read is
  // outdated. Only call this on the main thread.
  std::vector<Ref<Script>> Sources() const { return Load(_sources); }
  const std::vector<std::string>& SourcePaths() const { return _sources; }
  static std::vector<Ref<Script>> Load(const std::vector<std::string>& paths);

 protected:
  // `folder` is the folder to which paths in the scripts are relative.
  explicit ScriptReader(std::string folder) : _folder(std::move(folder)) {}

  virtual void ReadLine(const std::string& verb) = 0;
  // Reads one option of a line with `repeat`, `mirror` or `use`. Returns false if the next word is not an option.
  virtual bool ReadOption() { return false; }
  // Runs `inner` with the additional transform `place` and the options that were read.
  virtual void Within([[maybe_unused]] const Mat4& place, const std::function<void()>& inner) { inner(); }

  // Runs the lines of another file as if they stood in place of the current line.
  void Include(std::string_view path);
  // Null if there is none.
  const Script* FindScript(std::string_view path);
  void DependOn(const std::string& script);
  // Adds to the cost of the script, which is measured in triangles. Fails if it exceeds the limit.
  void AddCost(size_t work);
  // Runs the lines that are indented below the current one. Names that they define are only valid there.
  void RunBlock();
  // A position in a script, for reading it later.
  struct Bookmark {
    const Script* script = nullptr;
    const Script::Line* line = nullptr;
    size_t word = 0;
  };
  const Bookmark& Here() const { return _at; }
  void Revisit(const Bookmark& place, const std::function<void()>& read);
  int UseDepth() const { return _useDepth; }  // number of `use` lines through which the current line was reached

  // --- the rest of the line
  bool AtEnd() const { return _at.word == _at.line->words.size(); }
  const std::string& Peek() const;  // empty at the end
  void Skip() { ++_at.word; }
  bool Take(std::string_view word);
  bool HasNumber() const;
  Formula ReadFormula();
  float ReadNumber();
  int ReadCount(int max);
  Vec3 ReadVec3();
  int ReadAxis();
  std::string ReadName();
  // Returns the name for which a word of the script stands. Parts in braces are replaced: "Leg{i}" becomes "Leg2", and
  // "{Left|Right}Leg" becomes "RightLeg" in a mirrored part.
  std::string NameOf(std::string_view word) const;
  Formula Parse(std::string_view text) const;
  void ExpectEnd() const;
  [[noreturn]] void Fail(std::string_view reason, std::string_view missingScript = {}) const;

  void Let(std::string name, Formula number);

 private:
  // What a name stands for: a number, another name, or a piece.
  struct Definition {
    std::string name;
    std::optional<Formula> number;
    std::string word;
    Bookmark piece;
  };
  enum class Assignment { Always, UnlessGiven };

  void Run(const Script& script, const std::vector<Script::Line>& lines);
  void RunNested();
  void RunStatement();
  void RunRest();
  void RunRepeat();
  void RunMirror();
  void RunUse();
  void RunIf(bool holds);
  const Script& Open(std::string_view path);
  Definition ReadAssignment();
  void ReadAssignments(Assignment kind);
  const Definition* Find(std::string_view name) const;

  const std::string _folder;
  std::vector<std::string> _sources;  // paths of all scripts that were read
  // The scripts that were read on a worker thread. Those of Resources may be unloaded at any time, so only the main
  // thread can use them.
  std::map<std::string, std::unique_ptr<Script>, std::less<>> _ownScripts;
  std::vector<Definition> _definitions;  // later ones hide earlier ones with the same name
  // The range of `_definitions` that contains the arguments of the current `use` line.
  size_t _givenFrom = 0, _givenTo = 0;
  Bookmark _at;
  bool _isMirrored = false, _wasIfTrue = true;
  int _useDepth = 0, _depth = 0;
  size_t _totalWork = 0;
};

}  // namespace engine
