#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <variant>

struct sqlite3;

namespace engine {

// Named values in memory, with a file behind them that keeps what was saved through a crash. Only the player can read
// the file. One that is damaged is set aside with a log line.
class SettingsFile {
 public:
  using Value = std::variant<int, float, std::string>;
  using Values = std::map<std::string, Value, std::less<>>;

  SettingsFile() = default;
  SettingsFile(const SettingsFile&) = delete;
  ~SettingsFile() { Close(); }

  // Forgets all values and takes those of the file. Without one (":memory:") they live as long as the process.
  // So they do, and this answers false, when the file cannot be opened.
  bool Open(const std::string& file);
  void Close();
  bool WasSetAside() const { return _wasSetAside; }  // under its name with ".damaged"

  const Values& All() const { return _values; }
  const Value* Find(std::string_view key) const;
  void Set(std::string_view key, Value value);
  void Delete(std::string_view key);
  void DeleteAll();

  // Writes what changed since the last time, all of it or nothing. From then on it outlives the process, however that
  // ends. False when the disk does not take it; the next Save tries again.
  bool Save();
  // Waits until the disk has it, so that it outlives the machine's end, too.
  void Sync();
  // What was saved stands in a log beside the file at first. This moves it over on a worker: whoever copies the file
  // has all. So does Close.
  void EmptyLog();

 private:
  // These answer SQLite's error code.
  int Connect();
  int Load();
  int Write();
  void SetAside(int error);

  std::string _file;
  sqlite3* _database = nullptr;
  Values _values;
  bool _wasSetAside = false, _isLogEmpty = false;
  std::set<std::string, std::less<>> _changed;  // keys, the deleted ones included
};

}  // namespace engine
