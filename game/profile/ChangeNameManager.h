#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/core/singletons/Singleton.h"

class AjaxRequest;

// Requests a change of the player's name. Only the server decides whether a name is valid.
class ChangeNameManager : public Singleton<ChangeNameManager> {
 public:
  ENGINE_NESTED_ENUM(NameState, int32_t, Valid = 1, NotValid = 2, Checking = 3);

  // Does nothing if the name is empty, or while the server is checking another name.
  static void ChangeName(const std::string& newName, bool isPaid);

  // Raised with the result of the check, the checked name, and other names that the server suggests.
  engine::Event<NameState, const std::string&, const std::vector<std::string>&> OnCheckCallback;

  NameState CurrentNameState() const { return _currentNameState; }
  const std::string& CurrentCheckingName() const { return _currentCheckingName; }  // the last name that was checked
  ErrorInfo::CODE CurrentLastError() const { return _currentLastError; }

 private:
  void OnChangeNameCallback(const std::string& reply, AjaxRequest& request);
  void OnChangeNameFail(const std::string& reason, AjaxRequest& request);
  void AwaitConfirmation(const std::string& name);

  NameState _currentNameState = NameState::NotValid;
  std::string _currentCheckingName;
  ErrorInfo::CODE _currentLastError = ErrorInfo::CODE::NONE;
  bool _isPaidChange = false;
  engine::Subscriptions _confirmation;
};
