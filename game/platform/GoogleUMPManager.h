#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"

// The form by which the player agrees to personal advertising. It is asked for once at a time.
class GoogleUMPManager : public Singleton<GoogleUMPManager> {
 public:
  using OnError = engine::Callback<const std::string& /*message*/>;

  // True: exactly one of the callbacks follows, also when no form was due. False: none does, since an earlier request
  // still runs or the device has no such form.
  bool RequestConsentInformationForm(engine::Callback<> onConsentFormDismissed, OnError onRequestConsentError,
                                     OnError onLoadAndShowConsentFormError);
  // Forgets what he has agreed to; refused while a request runs.
  bool ResetConsentInformation();

  // The same for a button; the log has what came of it. True: it was done.
  bool ShowForm(std::string_view window);
  bool Reset(std::string_view window);

 private:
  bool MayAsk() const;

  bool _isAsking = false;
};
