#include "game/platform/RateUsManager.h"

#include "engine/base/Log.h"
#include "engine/device/Desk.h"
#include "engine/device/Prompts.h"
#include "game/net/protocol/Deployment.h"

using namespace engine;

void RateUsManager::RequestRateUsNativePopup(Callback<> onSuccess, Callback<> onFailure) {
  ReviewPrompt::Get().Show({this, [=](const Outcome& outcome) {
                              if (!outcome)
                                Log::Error("[RateUsManager.RequestRateUsNativePopup] FAILURE! {0}", outcome.message);
                              (outcome ? onSuccess : onFailure)();
                            }});
}

void RateUsManager::RedirectToStore() {
  Links::Get().Open(Deployment::Current().storePage);
}
