#include "game/debug/DebugConsole.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "game/assets/audio/SoundManager.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/FPSDisplay.h"
#include "game/core/diagnostics/RenderDisplay.h"
#include "game/core/services/NativeController.h"
#include "game/core/tools/ReflectionHelper.h"
#include "game/core/utils/Utils.h"
#include "game/debug/ListerensStatesDebugUI.h"
#include "game/platform/ADSManager.h"
#include "game/platform/AppsFlyerWrapper.h"
#include "game/platform/RateUsManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"

using namespace engine;

namespace {

// A setting of the game that testers can change in the console.
struct Variable {
  bool* setting;
  ConsoleVariable<bool> variable;
  Variable(const char* name, bool& value) : setting(&value), variable(name, value) {}
};

std::array<Variable, 5>& Variables() {
  static std::array<Variable, 5> variables = {{
      {"ShowLineRendererForGrenadeLaunchers", Configuration::ShowLineRendererForGrenadeLaunchers},
      {"RejectInAppPurchasesConfirmationForDebug", Configuration::RejectInAppPurchasesConfirmationForDebug},
      {"_SimulateFrontPurchaseRejecting", Configuration::SimulateFrontPurchaseRejecting},
      {"_SimulateDeferredIOSPurchasing", Configuration::SimulateDeferredIOSPurchasing},
      {"ForceUseOldNavMeshForBots", Configuration::ForceUseOldNavMeshForBots},
  }};
  return variables;
}

void ShowObject(const std::string& name) {
  const SceneObject* const object = Scenes::FindObject(name);
  if (!object) return Log::Error("[DebugConsole] The scene has no {0}", name);
  Log::Info("[DebugConsole] {0}{1}", Utils::GetFullPath(object), ReflectionHelper::GetInfoAboutAllComponents(*object));
}

}  // namespace

void DebugConsole::Show(bool show) {
  show ? Console::Open() : Console::Close();
}

void DebugConsole::OnStart() {
  Console::OnOpened.Add(this, &DebugConsole::OnConsoleOpened);
  Console::OnClosed.Add(this, &DebugConsole::OnConsoleClosed);
  AddActions();
  // These variables are cleared after use. Otherwise, entering the same name again would not raise OnChanged.
  _soundToPlay.OnChanged.Add(this, [this, speaker = &Owner().AddComponent<AudioSource>()](const std::string& path) {
    if (path.empty()) return;
    SoundManager::PlayClip(speaker, Resources::Load<Sound>("Sounds/" + path), AudioPlayMode::PlayStop);
    _soundToPlay.Set({});
  });
  _window.OnChanged.Add(this, [this](const std::string& name) {
    if (name.empty()) return;
    const std::optional<WindowType> type = ParseEnum<WindowType>(name);
    if (type && WindowsManagerV2::Instance()) WindowsManagerV2::Instance()->Show(*type);
    _window.Set({});
  });
  _object.OnChanged.Add(this, [this](const std::string& name) {
    if (name.empty()) return;
    ShowObject(name);
    _object.Set({});
  });
  for (Variable& entry : Variables()) {
    entry.variable.Set(*entry.setting);
    // While the console is open, changes are ignored here: it applies all settings when it closes. Lines from the
    // command line or a script run while the console is closed, so their changes are applied immediately.
    entry.variable.OnChanged.Add(this, [setting = entry.setting](const bool& on) {
      if (!Console::IsOpen()) *setting = on;
    });
  }
  _enableFPSDisplayStats.OnChanged.Add(this, [](const bool& on) { FPSDisplay::Instance().SetEnableStats(on); });
  _enableRenderDisplayStats.OnChanged.Add(this, [](const bool& on) { RenderDisplay::Instance().SetEnableStats(on); });
}

void DebugConsole::AddActions() {
  Console::AddAction(this, "Toggle FPSDisplay", [] { FPSDisplay::Instance().Toggle(); });
  Console::AddAction(this, "Clean FPSDisplay stats", [] { FPSDisplay::Instance().CleanStats(); });
  Console::AddAction(this, "Toggle RenderDisplay", [] { RenderDisplay::Instance().Toggle(); });
  Console::AddAction(this, "Clean RenderDisplay stats", [] { RenderDisplay::Instance().CleanStats(); });
  Console::AddAction(this, "Ads Debug", [] { Log::Info("{0}", ADSManager::DebugStrng()); });
  Console::AddAction(this, "RequestRateUsPopup", [] {
    RateUsManager::Instance().RequestRateUsNativePopup(
        [] { Log::Info("[DebugConsole.RequestRateUsPopup] SUCCESS!"); },
        [] { Log::Error("[DebugConsole.RequestRateUsPopup] FAILURE!"); });
  });
  Console::AddAction(this, "RedirectToStore", [] { RateUsManager::Instance().RedirectToStore(); });
  Console::AddAction(this, "Free space",
                     [] { Log::Info("[DebugConsole] {0}", NativeController::GetFreeSpaceSizeReadable()); });
  Console::AddAction(this, "TryRestartActivity", [] { App::Restart(); });
  Console::AddAction(this, "AppsFlyerWrapper.InviteFriend", &AppsFlyerWrapper::InviteFriend);
  Console::AddAction(this, "Toggle connection states", [] {
    ListerensStatesDebugUI::IsDebugUIActive() ? ListerensStatesDebugUI::Hide() : void(ListerensStatesDebugUI::Show());
  });
}

void DebugConsole::OnConsoleOpened() {
  _enableFPSDisplayStats.Set(FPSDisplay::Instance().EnableStats());
  _enableRenderDisplayStats.Set(RenderDisplay::Instance().EnableStats());
}

void DebugConsole::OnConsoleClosed() {
  for (Variable& entry : Variables()) *entry.setting = entry.variable.Get();
}

void DebugConsole::OnFrame() {
  if (Devices::HasTouchScreen()) {
    const auto& touches = Devices::Touches();
    if (!touches.empty() && touches.front().phase == TouchPhase::Ended) ProcessTap(touches.front().position);
  } else if (Devices::WasMouseReleased(MouseButton::Left) && !Devices::IsMouseLocked()) {
    // Clicks of a locked mouse are ignored. They are shots, and turning the view moves the mouse position, so they
    // could match the hidden taps.
    ProcessTap(Devices::MousePosition());
  }
}

void DebugConsole::ProcessTap(Vec2 position) {
  constexpr float kTapSeconds = 1.5f;
  const float width = static_cast<float>(Renderer::Width()), height = static_cast<float>(Renderer::Height());
  const auto box = [&](float bottom) { return Rect{width * 3 / 8, height * bottom, width / 4, height / 4}; };
  const std::array<Rect, 3> boxes = {box(1 / 8.0f), box(5 / 8.0f), box(3 / 8.0f)};

  const bool isInTime = _currentStep == 0 || Time::RealSinceStart() <= _nextClickTimeout;
  if (_currentStep == boxes.size() || !boxes[_currentStep].Contains(position) || !isInTime) {
    _currentStep = 0;
    _clickCount = 0;
    return;
  }
  _nextClickTimeout = Time::RealSinceStart() + kTapSeconds;
  if (_clickCount++ < static_cast<int>(_currentStep)) return;
  _clickCount = 0;
  if (++_currentStep == boxes.size()) Show(!Console::IsOpen());
}
