/*
 * Keeps two sets of settings in memory, each backed by its own SettingsFile, and decides when
 * their changes are written. Setting or deleting a preference updates memory and posts a single
 * Save for the next frame. Credentials are instead written and synced before the call returns.
 * Reads go to memory, so they see a change before it is stored.
 */
#include "engine/storage/Preferences.h"

#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/storage/SettingsFile.h"

namespace engine {

namespace {

// The stored settings. Never destroyed, because other static objects may use them until the process ends.
SettingsFile& Settings() {
  static SettingsFile& file = *new SettingsFile;
  return file;
}
SettingsFile& Secrets() {
  static SettingsFile& file = *new SettingsFile;
  return file;
}

bool isSaveDue = false;

// The flag stays set until Save runs, so ten changes in one frame post one task.
void SaveNextFrame() {
  if (std::exchange(isSaveDue, true)) return;
  TaskQueue::Post(&Preferences::Save);
}

// Saves changes made in the last frame, for which no next frame would come.
[[maybe_unused]] const Subscription savesAtTheEnd = TaskQueue::OnShutdown.Add(&Preferences::Save);

template <class T>
T Read(const SettingsFile& file, std::string_view key, T otherwise) {
  // The type must match exactly: after SetInt of 1, GetFloat with 0.5 as `otherwise` returns 0.5.
  const SettingsFile::Value* const value = file.Find(key);
  const T* const held = value ? std::get_if<T>(value) : nullptr;
  return held ? *held : std::move(otherwise);
}

void Change(std::string_view key, SettingsFile::Value value) {
  Settings().Set(key, std::move(value));
  SaveNextFrame();
}

void SaveCredentials() {
  // Save commits to SQLite's log, which is not yet forced to the disk. Sync does that, so it must
  // come second.
  Secrets().Save();
  Secrets().Sync();
}

}  // namespace

void Preferences::Open(const std::string& file) {
  isSaveDue = false;
  Settings().Open(file);
}
void Preferences::Close() {
  Settings().Close();
}
bool Preferences::Has(std::string_view key) {
  return Settings().Find(key) != nullptr;
}
int Preferences::GetInt(std::string_view key, int otherwise) {
  return Read(Settings(), key, otherwise);
}
float Preferences::GetFloat(std::string_view key, float otherwise) {
  return Read(Settings(), key, otherwise);
}
std::string Preferences::GetString(std::string_view key, std::string_view otherwise) {
  return Read(Settings(), key, std::string(otherwise));
}
void Preferences::SetInt(std::string_view key, int value) {
  Change(key, value);
}
void Preferences::SetFloat(std::string_view key, float value) {
  Change(key, value);
}
void Preferences::SetString(std::string_view key, std::string_view value) {
  Change(key, std::string(value));
}

void Preferences::Delete(std::string_view key) {
  Settings().Delete(key);
  SaveNextFrame();
}

void Preferences::DeleteAll() {
  Settings().DeleteAll();
  SaveNextFrame();
}

void Preferences::Save() {
  // If the write fails, the keys stay marked as changed and go into the next Save.
  isSaveDue = false;
  Settings().Save();
}

std::vector<std::pair<std::string, std::string>> Preferences::All() {
  std::vector<std::pair<std::string, std::string>> all;
  for (const auto& [key, value] : Settings().All()) {
    all.emplace_back(key, std::visit([](const auto& held) { return ToText(held); }, value));
  }
  return all;
}

void Credentials::Open(const std::string& file) {
  Secrets().Open(file);
  for (const auto& [key, value] : Secrets().All()) Log::MaskSecret(Get(key));
}

bool Credentials::Has(std::string_view key) {
  return Secrets().Find(key) != nullptr;
}

std::string Credentials::Get(std::string_view key) {
  return Read(Secrets(), key, std::string());
}

void Credentials::Set(std::string_view key, std::string_view value) {
  Log::MaskSecret(value);
  Secrets().Set(key, std::string(value));
  SaveCredentials();
}

void Credentials::Delete(std::string_view key) {
  Secrets().Delete(key);
  SaveCredentials();
}

void Credentials::DeleteAll() {
  Secrets().DeleteAll();
  SaveCredentials();
}

}  // namespace engine
