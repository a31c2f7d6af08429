#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// This folder has tools for developers: build options, debug lines, and a record of shots.

// Writes the options of a build into a file that programs outside the game can read. Throws if the file cannot be read
// or written. Meant for build scripts, none of which uses it yet.
class BuildOptionsManager {
 public:
  static void SetIsBuildMadeForHuawei(bool yes) { SetOption("isBuildMadeForHuawei", yes ? "1" : "0"); }
  // Sets the key that verifies the store's purchase signatures, as Base64.
  static void SetEncryptedPublicKey(std::string_view encryptedKey) { SetOption(kPublicKey, encryptedKey); }
  static bool IsFileExists();
  static bool ValidateXMLFile();  // whether the file has the store's public key; logs the reason if not

 private:
  using Options = std::vector<std::pair<std::string, std::string>>;
  static constexpr const char* kPublicKey = "base64PublicKey";

  static void SetOption(std::string_view name, std::string_view value);
  static Options Load();
  static void Save(const Options& options);
};
