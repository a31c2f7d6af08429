#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/device/BugReports.h"
#include "engine/render/Texture.h"
#include "game/core/singletons/SceneSingleton.h"

// Creates and sends a player's report from the report popup. Call Configure, CreateUserReport and
// FillAndSubmitUserReport in this order, and Clean when the popup closes. A call in the wrong order logs an error and
// returns false.
class UserReportingManager : public SceneSingleton<UserReportingManager> {
 public:
  ENGINE_NESTED_ENUM(ReportType, int32_t, Other, Bug, Suggestion, Complaint);
  // The name of the category in the report service.
  static std::string CategoryOf(ReportType type);

  // Takes the screenshot for the report, and calls `onDoneHandler` with whether the service accepts reports.
  bool Configure(engine::Callback<bool> onDoneHandler);
  // Passes the screenshot to the callback. It is valid until Clean is called. Null if the game runs without a window.
  bool CreateUserReport(engine::Callback<engine::Texture*> onReportHasBeenCreated);

  struct Submission {
    std::string summary;
    ReportType reportType = ReportType::Other;
    std::string email, description;
    engine::Callback<> onStarted;
    engine::Callback<float, float> onProgress;  // upload and download progress, 0 to 1
    engine::Callback<bool, const engine::BugReport&> onFinished;
  };
  bool FillAndSubmitUserReport(const Submission& submission);
  void Clean();

 private:
  engine::Routine Create(engine::Callback<engine::Texture*> onCreated);

  bool _isConfigured = false, _isSubmitting = false;
  engine::RoutineHandle _creating;
  engine::BugReport _draftReport;  // has a screenshot, but the player has not sent his text yet
  std::optional<engine::BugReport> _currentUserReport;
  std::unique_ptr<engine::Texture> _thumbnail;
};
