#include "game/platform/RateUsManager.h"

#include "engine/base/Log.h"
#include "engine/device/Desk.h"
#include "engine/device/Prompts.h"
#include "game/net/web/Deployment.h"

using namespace engine;

void RateUsManager::RequestRateUsNativePopup(std::function<void()> onSuccess, std::function<void()> onFailure) {
  ReviewPrompt::Get().Show([=](const Outcome& outcome) {
    if (!outcome) Log::Error("[RateUsManager.RequestRateUsNativePopup] FAILURE! {0}", outcome.message);
    if (const auto& answer = outcome ? onSuccess : onFailure) answer();
  });
}

void RateUsManager::RedirectToStore() {
  Links::Get().Open(Deployment::Current().storePage);
}
