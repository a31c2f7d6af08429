#pragma once

#include <span>
#include <vector>

#include "game/battle/modes/plain/RespawnGameMode.h"

class ControlPoint;
namespace battle {
struct ControlPointStateData;
struct PlaceDC;
}  // namespace battle

// Additional UI of the control point mode. Implemented beside IGameModeUI.
class IControlPointGameModeUI {
 public:
  virtual ~IControlPointGameModeUI() = default;
  virtual void InitControlPoints(std::span<const engine::Ref<ControlPoint>> points) = 0;
  virtual void UpdatePointerView(const ControlPoint& point) = 0;
};

// Two teams capture points on the map. The server decides the owner and the progress of each; the markers show them.
class ControlPointGameMode : public RespawnGameMode {
 public:
  explicit ControlPointGameMode(IBattle& battle);
  ~ControlPointGameMode() override;

  const std::vector<battle::PlaceDC>& ControlPointsData() const { return _places; }
  // The markers, by the index of their point.
  const std::vector<engine::Ref<ControlPoint>>& ControlPoints() const { return _points; }
  engine::Event<const ControlPoint&> OnPointStateChangedEvent;

  void InitializationData(const battle::BaseGameModeData& gameModeData,
                          const battle::ScoreDataDataContract& scoresData) override;
  void InitGameModeUIController(IGameModeUI& gameModeUICtrl) override;
  void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev) override;

 protected:
  battle::ModeStateDataDC ReadJoinState(const engine::Dictionary& state) override;
  void ProcessJoinGameModeState(const battle::ModeStateDataDC& joined) override;

 private:
  void SetPointState(const battle::ControlPointStateData& now);
  IControlPointGameModeUI* PointsUI() const;  // null if the mode has no UI

  std::vector<battle::PlaceDC> _places;
  std::vector<engine::Ref<ControlPoint>> _points;
};
