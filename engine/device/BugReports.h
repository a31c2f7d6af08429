#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/device/Service.h"

namespace engine {

// What a player tells the game's makers, with what helps them to understand it.
struct BugReport {
  using Pairs = std::vector<std::pair<std::string, std::string>>;
  struct Attachment {
    std::string fileName, contentType, bytes;
  };

  std::string project;  // as the service knows the game
  std::string summary;
  Pairs dimensions;  // what reports are sorted by
  Pairs fields;
  Pairs deviceMetadata;
  std::vector<Attachment> attachments;
  std::string thumbnail;  // a PNG of the screen; empty without a window
};

// Takes the players' reports.
class BugReports : public Service<BugReports> {
 public:
  virtual void Ping(Answer<> done);  // whether reports are taken now
  // A report with the facts of the device and a picture of the last frame that is at most so many pixels a side.
  BugReport Create(int pictureSize) const;
  // `progress` hears how much has gone up and come down, 0..1 each.
  virtual void Send(const BugReport& report, Callback<float, float> progress, Answer<> done);
  // Where reports stay on this device, for the player to pass on. Empty: they go to the game's makers.
  virtual std::string KeptIn() const { return {}; }
};

// Keeps each report as a folder, which the player can pass on.
class FolderBugReports : public BugReports {
 public:
  explicit FolderBugReports(std::string folder) : _folder(std::move(folder)) {}

  void Ping(Answer<> done) override;
  void Send(const BugReport& report, Callback<float, float> progress, Answer<> done) override;
  std::string KeptIn() const override { return _folder; }

 private:
  bool Write(const BugReport& report) const;

  std::string _folder;
};

}  // namespace engine
