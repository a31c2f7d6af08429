/*
 * Sends the local fighter's position and orientation in one of two message forms, each with its
 * own limit on the rate: a shared timer for the numbered form, the server's clock for the
 * timestamped one.
 */
#include "game/battle/control/motor/RemoteControlSender.h"

#include "game/battle/config/MoveSendTimer.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/NetworkDev.h"

using namespace engine;

void RemoteControlSender::SendMove(IBattleRequests& requests, const ISoldierController& soldier) {
  if (!MoveSendTimer::IsDue()) return;
  // The number is a single byte, so 255 is followed by 0.
  requests.SendMoveNew(soldier.CalculatorPosition(), soldier.Orientation(),
                       soldier.LocalPlayer().MotionState().ToByte(), _sequenceID++);
}

void RemoteControlSender::SendTransform_OLD(IBattleRequests& requests, const ISoldierController& soldier) {
  const int now = requests.GetServerTimestamp();
  // The first call sends at once because no time is stored yet. With an interval of 50, a send at
  // 1000 is followed by one at 1051 at the earliest.
  if (_lastSendTime_OLD && now - *_lastSendTime_OLD <= NetworkDev::TPS) return;
  _lastSendTime_OLD = now;
  Vec3 rotation = soldier.Orientation();
  rotation.x *= static_cast<float>(Configuration::MoveRotationDataSendKoef);
  requests.SendMove(soldier.CalculatorPosition(), rotation, now);
}
