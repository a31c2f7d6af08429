#pragma once

#include <memory>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/battle/popups/podium/MvpRecords.h"

// This folder shows the three best players of a battle on a podium in its map.

class IBattle;
class MvpCharacterViewContainer;
class MvpPopup;

// Chooses the best players, only from the winning team if there is one, and later shows them.
class MvpDisplayController : public engine::Object {
 public:
  static constexpr int SHOW_MVP_TIME = 6000;  // milliseconds

  // Create it after the server's results have reached the scoreboard, and while the fighters still have their gear.
  // Players who have left are ignored.
  explicit MvpDisplayController(IBattle& battle);
  ~MvpDisplayController() override;

  const std::vector<PlayerMvpInfo>& MvpPlayers() const { return _mvpPlayers; }
  // Dresses the characters, flies the camera to them and fills the popup. Closes it after SHOW_MVP_TIME.
  void Show(MvpPopup& popup);

 private:
  engine::Routine Run(engine::Ref<MvpPopup> popup);
  void StartFlight(MvpPopup& popup) const;

  const engine::Ref<IBattle> _battle;
  const engine::Ref<const MapMvpDisplayData> _positionsData;
  std::vector<PlayerMvpInfo> _mvpPlayers;
  std::unique_ptr<MvpCharacterViewContainer> _characterViewContainer;
  engine::RoutineHandle _routine;
};
