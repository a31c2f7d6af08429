/*
 * Keeps settings in memory and stores them in an SQLite database. Open reads the rows into
 * _values; from then on Find reads memory, while Set and Delete change it and note the keys in
 * _changed. Save writes the noted keys in one transaction. Commits go to SQLite's log, which
 * MoveLog copies into the file on a worker thread and Sync copies on the calling thread. A damaged
 * file is renamed and replaced by a new one, at Open or at Save. Without an open database, memory
 * still works and Save does nothing.
 */
#include "engine/storage/SettingsFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"

namespace engine {

namespace {

// SQLite first writes to a log beside the file. When the log has this many pages, a worker thread moves them into the
// file.
constexpr int kMaxLogPages = 1000;

class Statement {
 public:
  Statement(sqlite3* database, const char* sql) { sqlite3_prepare_v2(database, sql, -1, &_statement, nullptr); }
  Statement(const Statement&) = delete;
  ~Statement() { sqlite3_finalize(_statement); }

  void BindText(int index, const std::string& text) {
    // SQLITE_STATIC means that SQLite does not copy the text. It must stay unchanged until the
    // statement has run.
    sqlite3_bind_text64(_statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
  }
  void Bind(int index, const SettingsFile::Value& value) {
    if (const int* integer = std::get_if<int>(&value)) sqlite3_bind_int(_statement, index, *integer);
    if (const float* number = std::get_if<float>(&value)) sqlite3_bind_double(_statement, index, *number);
    if (const std::string* text = std::get_if<std::string>(&value)) BindText(index, *text);
  }
  std::string Text(int column) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
    return {text, static_cast<size_t>(sqlite3_column_bytes(_statement, column))};
  }
  SettingsFile::Value Value(int column) {
    switch (sqlite3_column_type(_statement, column)) {
      case SQLITE_INTEGER:
        return sqlite3_column_int(_statement, column);
      case SQLITE_FLOAT:
        return static_cast<float>(sqlite3_column_double(_statement, column));
      default:
        return Text(column);
    }
  }
  bool Next() { return sqlite3_step(_statement) == SQLITE_ROW; }
  // Executes the statement, and resets it for the next values.
  int Run() {
    while (Next()) {
    }
    // Reset returns the error of the last step, which Next does not pass on.
    return sqlite3_reset(_statement);
  }

 private:
  sqlite3_stmt* _statement = nullptr;
};

int Run(sqlite3* database, const char* sql) {
  return sqlite3_exec(database, sql, nullptr, nullptr, nullptr);
}

// Errors such as a locked or read-only file are not damage, so that file is left in place.
bool IsDamage(int error) {
  return error == SQLITE_CORRUPT || error == SQLITE_NOTADB;
}

// Creates the file with its final permissions, so that other users can never read it.
void MakePrivateFile(const std::string& file) {
  std::error_code ignored;  // if the folder cannot be created, opening the file reports the error
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), ignored);
  const int descriptor = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
  if (descriptor < 0) return;
  // The mode passed to open only applies to a new file; this also restricts an existing one.
  fchmod(descriptor, S_IRUSR | S_IWUSR);
  close(descriptor);
}

void MoveLog(const std::string& file) {
  TaskQueue::RunInBackground([file] {
    sqlite3* own = nullptr;
    sqlite3_open_v2(file.c_str(), &own, SQLITE_OPEN_READWRITE, nullptr);
    // A new connection only notices that the database has a log when it first reads something.
    Run(own, "PRAGMA schema_version");
    sqlite3_wal_checkpoint_v2(own, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
    sqlite3_close(own);
  });
}

// SQLite calls this after a commit with the log's length: 999 pages do nothing, 1000 start a
// worker.
int MoveLongLog(void*, sqlite3* database, const char*, int pages) {
  if (pages >= kMaxLogPages) MoveLog(sqlite3_db_filename(database, nullptr));
  return SQLITE_OK;
}

}  // namespace

bool SettingsFile::Open(const std::string& file) {
  // Saves to the old file, so it must come before the values are cleared.
  Close();
  _values.clear();
  _changed.clear();
  if (file == ":memory:") return true;
  _file = file;
  int error = Connect();
  if (!error) error = Load();
  if (IsDamage(error)) {
    SetAside(error);
    error = Connect();
  }
  if (!error) return true;
  Log::Error("[SettingsFile] {0} cannot be opened, nothing will be stored: {1}", _file, sqlite3_errstr(error));
  // SQLite may return a connection even when opening fails. With _database null, later changes
  // stay in memory.
  sqlite3_close(std::exchange(_database, nullptr));
  return false;
}

void SettingsFile::Close() {
  Save();
  sqlite3_close(std::exchange(_database, nullptr));
}

int SettingsFile::Connect() {
  MakePrivateFile(_file);
  int error = sqlite3_open_v2(_file.c_str(), &_database, SQLITE_OPEN_READWRITE, nullptr);
  if (error) return error;
  sqlite3_busy_timeout(_database, 1000);  // milliseconds; a second game may be running
  // SQLite keeps few pages in memory (cache_size, in KB), because all values are in memory already.
  error = Run(_database,
              "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA cache_size = -100;"
              "CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value)");
  // Replaces SQLite's own hook, which would move a long log during the commit.
  if (!error) sqlite3_wal_hook(_database, &MoveLongLog, nullptr);
  return error;
}

int SettingsFile::Load() {
  Statement rows(_database, "SELECT key, value FROM settings");
  while (rows.Next()) _values.emplace(rows.Text(0), rows.Value(1));
  const int error = rows.Run();
  if (error) _values.clear();
  return error;
}

void SettingsFile::SetAside(int error) {
  Log::Error("[SettingsFile] {0} is damaged ({1}); it is kept as {0}.damaged", _file, sqlite3_errstr(error));
  _wasSetAside = true;
  // The Statements of Load and Write are gone by now; sqlite3_close refuses a connection that
  // still has some.
  sqlite3_close(std::exchange(_database, nullptr));
  // A log left behind would be taken for the log of the new file.
  for (const std::string suffix : {"", "-wal", "-shm"}) {
    std::error_code ignored;  // the two files of the log need not exist
    std::filesystem::rename(_file + suffix, _file + ".damaged" + suffix, ignored);
  }
}

const SettingsFile::Value* SettingsFile::Find(std::string_view key) const {
  const auto found = _values.find(key);
  return found != _values.end() ? &found->second : nullptr;
}

void SettingsFile::Set(std::string_view key, Value value) {
  // An equal value is not marked, which spares a write. The type counts too: int 1 replaces float
  // 1.
  const auto found = _values.find(key);
  if (found == _values.end()) {
    _values.emplace(key, std::move(value));
  } else if (found->second != value) {
    found->second = std::move(value);
  } else {
    return;
  }
  _changed.emplace(key);
}

void SettingsFile::Delete(std::string_view key) {
  const auto found = _values.find(key);
  if (found == _values.end()) return;
  // Noted before the erase, because `key` may be a view of the erased entry's own key.
  _changed.emplace(key);
  _values.erase(found);
}

void SettingsFile::DeleteAll() {
  for (const auto& [key, value] : _values) _changed.insert(key);
  _values.clear();
}

bool SettingsFile::Save() {
  if (!_database || _changed.empty()) return true;
  int error = Write();
  if (IsDamage(error)) {
    SetAside(error);
    // The new file is empty, so it needs all values and not just the recent changes.
    for (const auto& [key, value] : _values) _changed.insert(key);
    error = Connect();
    if (!error) error = Write();
  }
  if (error) {
    Log::Error("[SettingsFile] {0} cannot be written: {1}", _file, sqlite3_errstr(error));
  } else {
    _changed.clear();
  }
  return !error;
}

int SettingsFile::Write() {
  // Takes the write lock at once, so waiting for a second game happens here and not between two
  // changes.
  int error = Run(_database, "BEGIN IMMEDIATE");
  Statement set(_database, "INSERT OR REPLACE INTO settings VALUES (?, ?)");
  Statement erase(_database, "DELETE FROM settings WHERE key = ?");
  for (auto key = _changed.begin(); !error && key != _changed.end(); ++key) {
    const Value* const value = Find(*key);
    Statement& change = value ? set : erase;
    change.BindText(1, *key);
    if (value) change.Bind(2, *value);
    error = change.Run();
  }
  if (!error) error = Run(_database, "COMMIT");
  _isLogEmpty = false;
  // A transaction left open would make the next BEGIN fail.
  if (error) Run(_database, "ROLLBACK");
  return error;
}

void SettingsFile::EmptyLog() {
  // Starts no second worker until Write has added something to the log.
  if (_database && !std::exchange(_isLogEmpty, true)) MoveLog(_file);
}

void SettingsFile::Sync() {
  if (_database) sqlite3_wal_checkpoint_v2(_database, nullptr, SQLITE_CHECKPOINT_FULL, nullptr, nullptr);
}

}  // namespace engine
