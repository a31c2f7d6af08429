#pragma once

#include "engine/scene/SceneObject.h"

class BaseUpgrade;
class ChestTimerPanelV2;
struct BoughtUpgrade;
class Wear;
namespace engine {
class LocalisedText;
class Text;
}  // namespace engine

// Recommends the next level of the armour that the selected kit wears, and opens its popup.
class UpgradeRecomendationPanelV2 : public engine::Component {
 public:
  void FillAsUpgrade(Wear* itemToUpg);  // hides the panel if this is null or cannot be upgraded
  void OnPanelClicked();
  static void Describe(engine::ClassBuilder<UpgradeRecomendationPanelV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _upgDescLocLabel, _upgradeItemLoc;
  engine::Ref<Wear> _ccUpgItem;
};

// Shows the killstreak upgrade in progress and its remaining time.
class KillstreakUpgradePanelV2 : public engine::Component {
 public:
  void Fill(BaseUpgrade* upgrade);  // hides the panel if this is null
  void OnForceUpgradeBtnClicked();
  static void Describe(engine::ClassBuilder<KillstreakUpgradePanelV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _nameLoc;
  engine::Ref<engine::Text> _lvlLabel;
  engine::Ref<ChestTimerPanelV2> _timer;
  engine::Ref<BaseUpgrade> _upgrade;
};

// Updates both panels whenever an upgrade, the kit or a remaining time changes.
class LobbyUpgradePanels : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<LobbyUpgradePanels>& is);

 private:
  void OnWearUpgraded(const BoughtUpgrade& bought);
  void Fill();

  engine::Ref<UpgradeRecomendationPanelV2> _upgRecomPanel;
  engine::Ref<KillstreakUpgradePanelV2> _killstrakUpgradePanel;
};
