/*
 * Supplies advert sources that need no network: one asks a tester for the result, the other only
 * carries its limit.
 */
#include "game/platform/ADSTestSources.h"

#include "engine/base/Log.h"
#include "engine/device/LocalServices.h"
#include "game/core/config/Configuration.h"
#include "game/platform/ADSSetting.h"

using namespace engine;

// The count is copied here, so ADSSetting must be filled before the source is created.
ADSEditor::ADSEditor()
    : ADSSource("iS", {ADSSetting::CountIronSource, Configuration::AdsIronSourceCount}),
      _adsConfig(ADSConfig::Load()) {}

bool ADSEditor::HaveAds(ADSType type) {
  return ADSSource::HaveAds(type) && !_adsConfig.PlacementOf(type).empty();
}

bool ADSEditor::Show(ADSType type) {
  // The placement is checked before ADSSource::Show, which spends a use; a place without a
  // placement therefore costs nothing.
  if (!HaveAds(type) || !ADSSource::Show(type)) return false;
  const std::string& placement = _adsConfig.PlacementOf(type);
  Log::Info("[ADSEditor.Show] Show ad. type={0}, placementName={1}", type, placement);
  const auto answer = [this](int button) {
    // Must keep the order of the captions below, because the button number is the index: 1 gives
    // Skipped.
    constexpr ShowResult kResults[] = {ShowResult::Finished, ShowResult::Skipped, ShowResult::Failed};
    // Posted, so that OnShow is never raised inside Show: the caller must first know that the advert is shown.
    TaskQueue::Post({this, [=, this] { OnShowResult(kResults[button]); }});
  };
  LocalQuestion{"ADS", placement, {"Finished", "Skiped", "Failed"}}.Ask(0, {this, answer});
  return true;
}

void ADSEditor::OnShowResult(ShowResult result) {
  OnShow(result, SrcZone, SrcType);
  Log::Info("[ADSEditor.OnShowResult({0})]", result);
}

ADSHuawei::ADSHuawei() : ADSSource("no", {ADSSetting::CountHuawei, Configuration::AdsHuaweiMaxCount}) {}
