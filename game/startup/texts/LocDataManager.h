#pragma once

#include <map>
#include <string>

#include "game/profile/data/DocumentCache.h"
#include "game/records/Response.h"

// This folder keeps the texts up to date: the languages, the server's changes to the terms, and the filter of bad
// words.

// One category of terms: "[i2category]Gui[/i2category]", a table as assets/localisation/ has them, "[/i2csv]".
struct JSON_LOC_DATA_ITEM : JSON_Document<std::string> {};

// The texts that the web server has corrected or added since the game was made. Entry 0 of their versions is that of
// the whole set: nothing is fetched unless it has grown.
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

  int _downloadedVersion = 0;  // of the server's set
};
