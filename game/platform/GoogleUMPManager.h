#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"

// The form in which the player consents to personalised adverts. Only one request runs at a time.
class GoogleUMPManager : public Singleton<GoogleUMPManager> {
 public:
  using OnError = engine::Callback<const std::string& /*message*/>;

  // Returns true if the request was started: exactly one of the callbacks will be called, even if no form had to be
  // shown. Returns false without calling any if an earlier request is still in progress or the device has no consent
  // form.
  bool RequestConsentInformationForm(engine::Callback<> onConsentFormDismissed, OnError onRequestConsentError,
                                     OnError onLoadAndShowConsentFormError);
  // Clears the player's consent. Returns false while a request is in progress.
  bool ResetConsentInformation();

  // For buttons of a window: ShowForm requests the form, and Reset clears the consent. Both log the result, and return
  // true on success.
  bool ShowForm(std::string_view window);
  bool Reset(std::string_view window);

 private:
  bool CanStartRequest() const;

  bool _isRequestPending = false;
};
