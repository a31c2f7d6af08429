#pragma once

#include <memory>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/battle/popups/podium/MvpRecords.h"

// This folder puts a battle's best three on a podium in its map.

class IBattle;
class MvpCharacterViewContainer;
class MvpPopup;

// Chooses the best players, of the winning team where there is one, and later shows them.
class MvpDisplayController : public engine::Object {
 public:
  static constexpr int SHOW_MVP_TIME = 6000;  // milliseconds

  // When the server's results are on the scoreboard, and while the fighters still have their gear. Who has left is
  // passed over.
  explicit MvpDisplayController(IBattle& battle);
  ~MvpDisplayController() override;

  const std::vector<PlayerMvpInfo>& MvpPlayers() const { return _mvpPlayers; }
  // Dresses them, flies the camera to them and fills the popup, which it closes when the time is up.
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
