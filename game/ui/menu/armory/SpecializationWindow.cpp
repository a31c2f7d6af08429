#include "game/ui/menu/armory/SpecializationWindow.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Wear.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

// --- SpecializationViewBase

ENGINE_DESCRIBE(SpecializationViewBase) {
  using Self = SpecializationViewBase;
  is.Fields<&Self::_emptyState, &Self::_notEmptyState, &Self::_specializationIcon, &Self::_specializationLevel>();
}

void SpecializationViewBase::Fill(Wear* wear) {
  _currentState = wear ? CurrentSpecializationViewState::NotEmpty : CurrentSpecializationViewState::Empty;
  _emptyState->SetActive(!wear);
  _notEmptyState->SetActive(wear);
  if (!wear) return;
  _specializationIcon->SetSprite(ItemPicture(*wear));
  _specializationLevel->SetText(UIUtils::ToRoman(ShopManager::Instance().UpgradesManager.GetUpgradeRank(*wear)));
}

// --- SpecializationWindow

ENGINE_DESCRIBE(SpecializationWindow) {
  is.Base<WearSelectWindowV2>();
}

void SpecializationWindow::OnEnable() {
  _kit.emplace(Callback<>{this, [this] { Refresh(); }});
  WearSelectWindowV2::OnEnable();
}

void SpecializationWindow::OnDisable() {
  WearSelectWindowV2::OnDisable();
  _kit.reset();
}

void SpecializationWindow::Fill() {
  std::vector<CCItem*> listed;
  for (const CCWearType type : {CCWearType::Gloves, CCWearType::Boots, CCWearType::Heads}) {
    for (Wear* wear : ShopManager::Instance().GetWearsListByType(type)) listed.push_back(wear);
  }
  FillItemsList(listed, {});
}
