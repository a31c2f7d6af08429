#pragma once

#include <map>
#include <string>

#include "game/profile/data/DocumentCache.h"
#include "game/records/Response.h"

// This folder has the translated texts: updates of terms from the server, and helpers for building the names of terms.

// The texts of one category, such as "Gui": "[i2category]Gui[/i2category]", then a table in the format of
// assets/localisation/, then "[/i2csv]".
struct JSON_LOC_DATA_ITEM : JSON_Document<std::string> {};

// Texts that the web server has corrected or added since this version of the game was built. Entry 0 in the list of
// versions is the version of the whole set; texts are downloaded only if it has increased.
class LocDataManager : public DocumentCache {
 public:
  static LocDataManager& Instance();
  LocDataManager();

  const std::map<int, std::string>& GetAllLocData() const { return _data; }
  std::string GetMainVersion() const { return std::to_string(MainVersion()); }

 private:
  static constexpr int kWholeSet = 0;
  int MainVersion() const { return _crc.contains(kWholeSet) ? _crc.at(kWholeSet) : 0; }

  bool IsDocument(int type) const override { return type != kWholeSet; }
  bool OnVersionsListed(const std::vector<CRC_ITEM>& versions) override;
  void OnAllArrived() override;

  int _downloadedVersion = 0;  // the server's version of the whole set
};
