#include "game/ui/battle/widgets/HUDPartsVisibility.h"

#include "engine/base/Log.h"
#include "game/net/battle/config/GameModeConfigs.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

using namespace engine;

using PartsForMode = HUDPartsVisibilityControllerForGameMode;

ENGINE_DESCRIBE(HUDPartVisibilityCtrlV2) {
  is.Fields<&HUDPartVisibilityCtrlV2::_mainObj>();
}
ENGINE_DESCRIBE(HUDGrenadeBtnVisibilityCtrlV2) {
  is.Base<HUDPartVisibilityCtrlV2>();
  is.Fields<&HUDGrenadeBtnVisibilityCtrlV2::_slot>();
}
ENGINE_DESCRIBE(PartsForMode::DataBinding) {
  is.Fields<&PartsForMode::DataBinding::GameMode, &PartsForMode::DataBinding::IsForGood,
            &PartsForMode::DataBinding::Parts>();
}
ENGINE_DESCRIBE(HUDPartsVisibilityControllerForGameMode) {
  is.Fields<&HUDPartsVisibilityControllerForGameMode::_data>();
}
ENGINE_DESCRIBE(HUDTutorialObject) {
  is.Fields<&HUDTutorialObject::MustBeDestroyedForTutor, &HUDTutorialObject::MustBeDisabledForTutor>();
}

// --- HUDPartVisibilityCtrlV2

void HUDPartVisibilityCtrlV2::SaveDefaultState() {
  if (!_defaultState) _defaultState = CurrentState();
}

void HUDPartVisibilityCtrlV2::ChangeState(bool active) {
  if (active) {
    _hideCount = 0;
  } else if (_hideCount++ == 0) {
    _isWanted = CurrentState();
  }
  MainObj().SetActive(active);
}

void HUDPartVisibilityCtrlV2::SetWanted(bool isWanted) {
  _hideCount > 0 ? void(_isWanted = isWanted) : MainObj().SetActive(isWanted);
}

void HUDPartVisibilityCtrlV2::SetWanted(SceneObject& part, bool isWanted) {
  auto* const visibility = part.GetComponent<HUDPartVisibilityCtrlV2>();
  visibility ? visibility->SetWanted(isWanted) : part.SetActive(isWanted);
}

void HUDPartVisibilityCtrlV2::RestoreState() {
  if (_hideCount > 0 && --_hideCount == 0 && _isWanted) MainObj().SetActive(true);
}

void HUDPartVisibilityCtrlV2::ResetToDefault() {
  _hideCount = 0;
  MainObj().SetActive(_defaultState.value_or(false));
}

void HUDGrenadeBtnVisibilityCtrlV2::Init(GameModeType gameMode, const GameModeConfigs& configs) {
  _canUseThisGrenade.reset();
  const auto* const config = configs.GetConfig<GameModeConfigs::KnivesDMModeConfig>(gameMode);
  if (!config) return;
  if (_slot == GrenadeSlotType::Explosive) {
    _canUseThisGrenade = config->AllowedToUseFirstSlotGrenades;
  } else if (_slot == GrenadeSlotType::Tactical) {
    _canUseThisGrenade = config->AllowedToUseSecondSlotGrenades;
  } else {
    Log::Error("[HUDGrenadeBtnVisibilityCtrlV2._canUseThisGrenade_get] Unknown grenade slot type '{0}'!", _slot);
    _canUseThisGrenade = false;
  }
}

// --- A mode's parts

template <class Step>
void PartsForMode::ForEachPart(Step step) {
  for (const Ref<HUDPartVisibilityCtrlV2>& part : _curData.Parts) {
    if (part) step(*part);
  }
}

void PartsForMode::Init(GameModeType gm, const GameModeConfigs& configs) {
  const auto found = std::ranges::find(_data, gm, &DataBinding::GameMode);
  _curData = found != _data.end() ? *found : DataBinding{};
  ForEachPart([&](HUDPartVisibilityCtrlV2& part) {
    part.Init(gm, configs);
    part.SaveDefaultState();
  });
  if (_curData.IsForGood) ChangeState(false);
}

void PartsForMode::ChangeState(bool visible) {
  ForEachPart([&](HUDPartVisibilityCtrlV2& part) { part.ChangeState(visible); });
}

void PartsForMode::RestoreState() {
  ForEachPart([](HUDPartVisibilityCtrlV2& part) { part.RestoreState(); });
}

void PartsForMode::ResetToDefaults() {
  if (_curData.IsForGood) return;
  ForEachPart([](HUDPartVisibilityCtrlV2& part) { part.ResetToDefault(); });
}

// --- The tutorial

void HUDTutorialLayout::Prepare() {
  const auto marked = _hudObj->GetComponentsInChildren<HUDTutorialObject>(true);
  for (const Ref<HUDTutorialObject>& marker : std::vector<Ref<HUDTutorialObject>>(marked.begin(), marked.end())) {
    if (marker && marker->MustBeDestroyedForTutor) SceneObject::DestroyNow(&marker->Owner());
  }
  for (BaseHUDObjectV2* const widget : _hudObj->GetComponentsInChildren<BaseHUDObjectV2>(true)) {
    if (&widget->Owner() == _hudObj.Get()) continue;
    const auto* const marker = widget->GetComponent<HUDTutorialObject>();
    if (!marker || marker->MustBeDisabledForTutor) widget->Owner().SetActive(false);
  }
}
