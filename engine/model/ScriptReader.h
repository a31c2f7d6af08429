#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/base/Math.h"
#include "engine/model/Formula.h"
#include "engine/model/Script.h"

namespace engine {

// Goes through a script and does what models and clips have in common: names, conditions, repeats, mirrors and pieces.
// A derived class reads the other lines. Whatever is wrong is a ScriptError. It works on any thread.
class ScriptReader {
 public:
  virtual ~ScriptReader() = default;

  // Every script that was read, for the main thread. What was made of them is out of date once one of these is gone.
  std::vector<Ref<Script>> Sources() const { return Load(_sources); }
  const std::vector<std::string>& SourcePaths() const { return _sources; }
  static std::vector<Ref<Script>> Load(const std::vector<std::string>& paths);

 protected:
  // Paths in the scripts begin at this folder.
  explicit ScriptReader(std::string folder) : _folder(std::move(folder)) {}

  virtual void ReadLine(const std::string& verb) = 0;
  // For a line that repeats others, mirrors them or uses a piece: reads one of its options, if the next word is one.
  virtual bool ReadOption() { return false; }
  // Runs `inner` moved by `place`, and with the options that were read.
  virtual void Within([[maybe_unused]] const Mat4& place, const std::function<void()>& inner) { inner(); }

  // Runs a file's lines as if they stood here.
  void Include(std::string_view path);
  // Null when there is none.
  const Script* FindScript(std::string_view path);
  void DependOn(const std::string& script);
  // Counts what the script costs, in triangles' worth, and fails before that takes all time or memory.
  void Spend(size_t work);
  // Runs the lines below the one that is being read; their names end with them.
  void RunBlock();
  // A line and its file, to be read later.
  struct Bookmark {
    const Script* script = nullptr;
    const Script::Line* line = nullptr;
    size_t word = 0;
  };
  const Bookmark& Here() const { return _at; }
  void Revisit(const Bookmark& place, const std::function<void()>& read);
  int UseDepth() const { return _useDepth; }  // within how many used pieces and files the line stands

  // --- the rest of the line
  bool AtEnd() const { return _at.word == _at.line->words.size(); }
  const std::string& Peek() const;  // empty at the end
  void Skip() { ++_at.word; }
  bool Take(std::string_view word);
  bool HasNumber() const;
  Formula ReadFormula();
  float ReadNumber();
  int ReadCount(int most);
  Vec3 ReadVec3();
  int ReadAxis();
  std::string ReadName();
  // The name that a word stands for, with what is in braces filled in.
  std::string NameOf(std::string_view word) const;
  Formula Parse(std::string_view text) const;
  void ExpectEnd() const;
  [[noreturn]] void Fail(std::string_view reason, std::string_view missingScript = {}) const;

  void Let(std::string name, Formula number);

 private:
  // A number, another name, or a piece.
  struct Meaning {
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
  Meaning ReadAssignment();
  void ReadAssignments(Assignment kind);
  const Meaning* Find(std::string_view name) const;

  const std::string _folder;
  std::vector<std::string> _sources;  // paths
  // Other threads than the main one read scripts of their own: those that all share may go at any moment.
  std::map<std::string, std::unique_ptr<Script>, std::less<>> _own;
  std::vector<Meaning> _meanings;       // the later hide the earlier
  size_t _givenFrom = 0, _givenTo = 0;  // the variables that the running piece's caller gave
  Bookmark _at;
  bool _isMirrored = false, _hasIfHeld = true;
  int _useDepth = 0, _depth = 0;
  size_t _work = 0;
};

}  // namespace engine
