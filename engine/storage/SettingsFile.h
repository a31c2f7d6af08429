#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <variant>

struct sqlite3;

namespace engine {

// Named values in memory, stored in an SQLite database. A crash does not lose what has been saved. Other users of the
// computer cannot read the file. A damaged file is renamed, and an error is logged.
class SettingsFile {
 public:
  using Value = std::variant<int, float, std::string>;
  using Values = std::map<std::string, Value, std::less<>>;

  SettingsFile() = default;
  SettingsFile(const SettingsFile&) = delete;
  ~SettingsFile() { Close(); }

  // Replaces all values by those of the file. With ":memory:", nothing is stored. If the file cannot be opened, nothing
  // is stored either, and the result is false.
  bool Open(const std::string& file);
  void Close();
  bool WasSetAside() const { return _wasSetAside; }  // the damaged file now ends in ".damaged"

  const Values& All() const { return _values; }
  const Value* Find(std::string_view key) const;
  void Set(std::string_view key, Value value);
  void Delete(std::string_view key);
  void DeleteAll();

  // Writes all changes since the last call in one transaction. From then on, a crash of the process does not lose them.
  // Returns false if the file cannot be written; the next call tries again.
  bool Save();
  // Waits until the saved values are on the disk, so that a power failure does not lose them either.
  void Sync();
  // Saved values are first written to a log beside the file. This function moves them into the file, so that a copy of
  // the file is complete. It uses a worker thread. Close does the same.
  void EmptyLog();

 private:
  // Connect, Load and Write return SQLite's error code.
  int Connect();
  int Load();
  int Write();
  void SetAside(int error);

  std::string _file;
  sqlite3* _database = nullptr;
  Values _values;
  bool _wasSetAside = false, _isLogEmpty = false;
  std::set<std::string, std::less<>> _changed;  // keys, including deleted ones
};

}  // namespace engine
