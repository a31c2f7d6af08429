/*
 * Builds bug reports and, for FolderBugReports, stores them on this device. Create fills in the
 * project, the device's data and a screenshot, and the caller adds the rest before passing the
 * report to Send. The base class refuses to send, so a derived class has to provide the delivery.
 * FolderBugReports gives each report its own folder.
 */
#include "engine/device/BugReports.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/device/Device.h"
#include "engine/json/Json.h"
#include "engine/render/Renderer.h"

namespace engine {

namespace {

constexpr int kNotWritten = 1;

// Returns an empty string if there is no picture, which Write takes as a report without a
// screenshot. `longestSide` must be positive, because it is a divisor.
std::string ScreenAsPng(int longestSide) {
  const std::unique_ptr<Texture> screen = Renderer::IsOpen() ? Renderer::Capture() : nullptr;
  if (!screen) return {};
  // Rounds up, so that the longer side never exceeds the limit. For 1920 x 1080 and a limit of 512
  // the step is 4, which gives 480 x 270.
  const int step = (std::max(screen->Width(), screen->Height()) + longestSide - 1) / longestSide;
  const int width = std::max(screen->Width() / step, 1), height = std::max(screen->Height() / step, 1);
  const std::vector<uint32_t>& all = screen->Pixels();
  std::vector<uint32_t> pixels;
  pixels.reserve(width * height);
  for (int y = 0; y < height; ++y) {
    // Takes one pixel from each square of `step` pixels, without averaging. The factor applies to
    // the row and the column alike.
    for (int x = 0; x < width; ++x) pixels.push_back(all[(y * screen->Width() + x) * step]);
  }
  return Texture::FromPixels(width, height, std::move(pixels))->ToPng();
}

Json AsObject(const BugReport::Pairs& pairs) {
  Json object = Json::Object();
  for (const auto& [name, value] : pairs) object.Set(name, value);
  return object;
}

bool WriteFile(const std::filesystem::path& path, const std::string& bytes) {
  std::ofstream file(path, std::ios::binary);
  file << bytes;
  // Closing writes out what is still buffered, so a full disk may only show up here. The state is
  // therefore checked afterwards.
  file.close();
  return file.good();
}

}  // namespace

void BugReports::Ping(Answer<> done) {
  Refuse(done);
}

void BugReports::Send(const BugReport&, Callback<float, float>, Answer<> done) {
  Refuse(done);
}

BugReport BugReports::Create(int pictureSize) const {
  const DeviceFacts& device = Device();
  return {.project = App::Identifier(),
          .deviceMetadata = {{"Platform", device.operatingSystemFamily},
                             {"Version", App::Version()},
                             {"OperatingSystem", device.operatingSystem},
                             {"DeviceModel", device.model},
                             {"GraphicsApi", device.graphicsApi},
                             {"MemoryMB", ToText(device.memoryMB)}},
          .thumbnail = ScreenAsPng(pictureSize)};
}

void FolderBugReports::Ping(Answer<> done) {
  std::error_code error;
  std::filesystem::create_directories(_folder, error);
  Reply(done, error ? Outcome(kNotWritten, error.message()) : kDone);
}

void FolderBugReports::Send(const BugReport& report, Callback<float, float> progress, Answer<> done) {
  if (!Write(report)) return Refuse(done, {kNotWritten, Format("Cannot write a report into {0}", _folder)});
  progress(1, 1);
  Reply(done, kDone);
}

bool FolderBugReports::Write(const BugReport& report) const {
  const std::filesystem::path folder = std::filesystem::path(_folder) / ToText(Time::UtcMilliseconds());
  std::error_code error;
  // The result is also false if the folder exists already. So a second report in the same
  // millisecond fails instead of overwriting the first.
  if (!std::filesystem::create_directories(folder, error)) return false;
  const Json text = Json::Object({{"project", report.project},
                                  {"summary", report.summary},
                                  {"dimensions", AsObject(report.dimensions)},
                                  {"fields", AsObject(report.fields)},
                                  {"device", AsObject(report.deviceMetadata)}});
  return WriteFile(folder / "report.json", text.Write(JsonStyle::Pretty)) &&
         (report.thumbnail.empty() || WriteFile(folder / "screen.png", report.thumbnail)) &&
         std::ranges::all_of(report.attachments, [&](const BugReport::Attachment& attachment) {
           // Keeps only the last part of the name, so that an attachment named "logs/a.txt" is
           // written directly into the report's folder as "a.txt".
           return WriteFile(folder / std::filesystem::path(attachment.fileName).filename(), attachment.bytes);
         });
}

}  // namespace engine
