#pragma once

#include <span>
#include <vector>

#include "game/battle/modes/plain/RespawnGameMode.h"

class ControlPoint;
namespace battle {
struct ControlPointStateData;
struct PlaceDC;
}  // namespace battle

// What it shows beside an IGameModeUI.
class IControlPointGameModeUI {
 public:
  virtual ~IControlPointGameModeUI() = default;
  virtual void InitControlPoints(std::span<const engine::Ref<ControlPoint>> points) = 0;
  virtual void UpdatePointerView(const ControlPoint& point) = 0;
};

// Two teams hold places on the map. The server says whose each is, and how far it has come; the markers repeat it.
class ControlPointGameMode : public RespawnGameMode {
 public:
  explicit ControlPointGameMode(IBattle& battle);
  ~ControlPointGameMode() override;

  const std::vector<battle::PlaceDC>& ControlPointsData() const { return _places; }
  const std::vector<engine::Ref<ControlPoint>>& ControlPoints() const { return _points; }  // by their index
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
  IControlPointGameModeUI* PointsUI() const;  // or null

  std::vector<battle::PlaceDC> _places;
  std::vector<engine::Ref<ControlPoint>> _points;
};
