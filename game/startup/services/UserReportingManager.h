#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/device/BugReports.h"
#include "engine/render/Texture.h"
#include "game/core/singletons/SceneSingleton.h"

// Prepares and sends what the player writes into the report popup: Configure, CreateUserReport,
// FillAndSubmitUserReport, and Clean when the popup goes. A call out of turn is reported and answers false.
class UserReportingManager : public SceneSingleton<UserReportingManager> {
 public:
  ENGINE_NESTED_ENUM(ReportType, int32_t, Other, Bug, Suggestion, Complaint);
  // The category's name as the service knows it.
  static std::string CategoryOf(ReportType type);

  // Hears whether the service takes reports. The report shows the screen as it is now.
  bool Configure(engine::Callback<bool> onDoneHandler);
  // The picture of the screen is null without a window; it lasts until Clean.
  bool CreateUserReport(engine::Callback<engine::Texture*> onReportHasBeenCreated);

  struct Submission {
    std::string summary;
    ReportType reportType = ReportType::Other;
    std::string email, description;
    engine::Callback<> onStarted;
    engine::Callback<float, float> onProgress;  // up and down, 0..1
    engine::Callback<bool, const engine::BugReport&> onFinished;
  };
  bool FillAndSubmitUserReport(const Submission& submission);
  void Clean();

 private:
  engine::Routine Create(engine::Callback<engine::Texture*> onCreated);

  bool _isConfigured = false, _isSubmitting = false;
  engine::RoutineHandle _creating;
  engine::BugReport _begunReport;  // so far only its picture
  std::optional<engine::BugReport> _currentUserReport;
  std::unique_ptr<engine::Texture> _thumbnail;
};
