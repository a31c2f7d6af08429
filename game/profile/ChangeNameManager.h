#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/core/singletons/Singleton.h"

class AjaxRequest;

// Asks the server for another name. The server alone judges it.
class ChangeNameManager : public Singleton<ChangeNameManager> {
 public:
  ENGINE_NESTED_ENUM(NameState, int32_t, Valid = 1, NotValid = 2, Checking = 3);

  // Ignored for an empty name, and while another one is being checked.
  static void ChangeName(const std::string& newName, bool isPaid);

  // The verdict, the name, and the names that the server proposes instead.
  engine::Event<NameState, const std::string&, const std::vector<std::string>&> OnCheckCallback;

  NameState CurrentNameState() const { return _currentNameState; }
  const std::string& CurrentCheckingName() const { return _currentCheckingName; }  // the last that was answered
  ErrorInfo::CODE CurrentLastError() const { return _currentLastError; }

 private:
  void OnChangeNameCallback(const std::string& reply, AjaxRequest& request);
  void OnChangeNameFail(const std::string& reason, AjaxRequest& request);

  NameState _currentNameState = NameState::NotValid;
  std::string _currentCheckingName;
  ErrorInfo::CODE _currentLastError = ErrorInfo::CODE::NONE;
  bool _isPaidChange = false;
};
