/*
 * Carries one report through three stages by moving it from member to member. Configure puts a
 * draft in _draftReport, the Create routine adds logs and preferences and moves it to
 * _currentUserReport, and FillAndSubmitUserReport takes it from there and sends it. _isConfigured,
 * _creating and _isSubmitting refuse overlapping calls, and Clean resets them for the next popup.
 */
#include "game/startup/services/UserReportingManager.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/services/NativeController.h"
#include "game/startup/services/DebugLogsCollector.h"

using namespace engine;

namespace {

constexpr double kPingTimeoutSeconds = 15, kSendTimeoutSeconds = 120;

bool RefuseReport(const char* reason) {
  ExceptionAnalytic::Instance().AddException(reason);
  return false;
}

void Attach(BugReport& report, const char* fileName, std::string text, const char* otherwise) {
  report.attachments.push_back({fileName, "text/plain", text.empty() ? otherwise : std::move(text)});
}

// The loop does not stop at a match, so the last of several entries with the same name wins.
std::string MetadataOf(const BugReport& report, std::string_view name, std::string otherwise) {
  for (const auto& [key, value] : report.deviceMetadata) {
    if (key == name) otherwise = value;
  }
  return otherwise;
}

}  // namespace

std::string UserReportingManager::CategoryOf(ReportType type) {
  // The service's name for this category begins with a Cyrillic letter that looks like a C.
  return type == ReportType::Complaint ? "\u0421omplaint" : EnumText(type);
}

bool UserReportingManager::Configure(Callback<bool> onDoneHandler) {
  // The flag stays set until Clean, even if the ping fails. A second call both passes false to the
  // handler and returns false.
  if (std::exchange(_isConfigured, true)) {
    onDoneHandler(false);
    return RefuseReport("[UserReportingManager.CreateUserReport] _currentClient is already exist!");
  }
  constexpr int kPictureSize = 768;
  // Made before the ping, so the draft exists whatever the service answers.
  _draftReport = BugReports::Get().Create(kPictureSize);
  const Answer<> answer(this, [onDoneHandler](const Outcome& outcome) { onDoneHandler(bool(outcome)); });
  BugReports::Get().Ping(Within(kPingTimeoutSeconds, answer));
  return true;
}

bool UserReportingManager::CreateUserReport(Callback<Texture*> onReportHasBeenCreated) {
  if (_creating.IsRunning())
    return RefuseReport("[UserReportingManager.CreateUserReport] Some report already creating now...");
  _creating = StartRoutine(Create(onReportHasBeenCreated));
  return true;
}

Routine UserReportingManager::Create(Callback<Texture*> onCreated) {
  // Because of this wait, CreateUserReport has already stored the handle in _creating when the
  // routine clears it below.
  co_await EndOfFrame();
  BugReport report = std::move(_draftReport);
  // Only records the problem; the routine goes on and builds the report.
  if (report.project.empty()) RefuseReport("[UserReportingManager.CreateUserReport] The project identifier is not set");
  Attach(report, "DebugLogs.txt", DebugLogsCollector::Instance().GetAsOneString(),
         "Error! Could not collect debug logs!");
  Attach(report, "PlayerPrefs.txt", NativeController::GetAllPlayerPrefs(), "Can't get player prefs!");
  // With Platform "Android" and Version "1.2" the value is "Android.1.2"; with neither, it is
  // "Unknown.0.0".
  report.dimensions.emplace_back("Platform.Version", Format("{0}.{1}", MetadataOf(report, "Platform", "Unknown"),
                                                            MetadataOf(report, "Version", "0.0")));
  _thumbnail = report.thumbnail.empty() ? nullptr : Texture::FromPng(report.thumbnail);
  // The report is stored and _creating cleared before the callback, so the callback can already
  // submit.
  _currentUserReport = std::move(report);
  _creating = {};
  onCreated(_thumbnail.get());
}

bool UserReportingManager::FillAndSubmitUserReport(const Submission& submission) {
  if (_isSubmitting)
    return RefuseReport("[UserReportingManager.SubmitUserReport] Some report already submitting now...");
  if (!_currentUserReport) return RefuseReport("[UserReportingManager.SubmitUserReport] _currentUserReport is null!");
  _isSubmitting = true;
  // Taken out of the member, so a created report can be submitted once; another submission needs a
  // new CreateUserReport.
  BugReport report = std::move(*_currentUserReport);
  _currentUserReport.reset();
  const std::string category = CategoryOf(submission.reportType);
  report.summary = submission.summary;
  report.dimensions.emplace_back("Category", category);
  report.fields = {{"Category", category}, {"Description", submission.description}, {"Email", submission.email}};
  submission.onStarted();
  // Keeps its own copy of the report, because the local one is gone when the answer comes. The
  // flag is cleared before onFinished, so that the handler can submit again.
  const auto finish = [this, report, onFinished = submission.onFinished](const Outcome& outcome) {
    _isSubmitting = false;
    onFinished(bool(outcome), report);
  };
  BugReports::Get().Send(report, submission.onProgress, Within(kSendTimeoutSeconds, Answer<>(this, finish)));
  return true;
}

void UserReportingManager::Clean() {
  // Stopped first, so that the routine cannot fill the members again after they are reset.
  _creating.Stop();
  _currentUserReport.reset();
  _thumbnail.reset();
  _isConfigured = _isSubmitting = false;  // does not cancel a report that is being sent
}
