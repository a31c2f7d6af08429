#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/device/Service.h"

namespace engine {

// A player's report to the developers, with information that helps to understand it.
struct BugReport {
  using Pairs = std::vector<std::pair<std::string, std::string>>;
  struct Attachment {
    std::string fileName, contentType, bytes;
  };

  std::string project;  // the game's identifier in the reporting service
  std::string summary;
  Pairs dimensions;  // properties by which the developers sort reports
  Pairs fields;
  Pairs deviceMetadata;
  std::vector<Attachment> attachments;
  std::string thumbnail;  // a PNG of the screen; empty without a window
};

// Receives the players' reports.
class BugReports : public Service<BugReports> {
 public:
  virtual void Ping(Answer<> done);  // succeeds if reports can be sent now
  // Creates a report with the device's data and a screenshot of the last frame, of at most `pictureSize` pixels on each
  // side.
  BugReport Create(int pictureSize) const;
  // Sends the report to the developers. `progress` receives the uploaded and the downloaded fraction, 0..1 each.
  virtual void Send(const BugReport& report, Callback<float, float> progress, Answer<> done);
  // The folder for reports that stay on this device, so that the player can pass them on. Empty if they are sent to the
  // developers.
  virtual std::string LocalFolder() const { return {}; }
};

// Writes each report into a folder, which the player can pass on.
class FolderBugReports : public BugReports {
 public:
  explicit FolderBugReports(std::string folder) : _folder(std::move(folder)) {}

  void Ping(Answer<> done) override;
  void Send(const BugReport& report, Callback<float, float> progress, Answer<> done) override;
  std::string LocalFolder() const override { return _folder; }

 private:
  bool Write(const BugReport& report) const;

  std::string _folder;
};

}  // namespace engine
