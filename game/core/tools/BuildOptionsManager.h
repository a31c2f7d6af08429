#pragma once

// Not in use yet: for testers.

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// This folder has aids for developers: a build's options, debug lines, and a record of shots.

// For the scripts that build the game: the options that a build was made with, in a file for readers outside of it. A
// file that cannot be read or written is an exception.
class BuildOptionsManager {
 public:
  static void SetIsBuildMadeForHuawei(bool yes) { SetOption("isBuildMadeForHuawei", yes ? "1" : "0"); }
  // The key that the store signs purchases with, as Base64.
  static void SetEncryptedPublicKey(std::string_view encryptedKey) { SetOption(kPublicKey, encryptedKey); }
  static bool IsFileExists();
  static bool ValidateXMLFile();  // whether it has the key; if not, the log says why

 private:
  using Options = std::vector<std::pair<std::string, std::string>>;
  static constexpr const char* kPublicKey = "base64PublicKey";

  static void SetOption(std::string_view name, std::string_view value);
  static Options Load();
  static void Save(const Options& options);
};
