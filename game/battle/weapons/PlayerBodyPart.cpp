#include "game/battle/weapons/PlayerBodyPart.h"

#include "game/battle/contracts/IBattlePlayer.h"

ENGINE_DESCRIBE(BasePlayerBodyPart) {
  is.Fields<&BasePlayerBodyPart::_hitZone>();
}
ENGINE_DESCRIBE(FirstLookPlayerBodyPart) {
  is.Base<BasePlayerBodyPart>();
}
ENGINE_DESCRIBE(ThirdLookPlayerBodyPart) {
  is.Base<BasePlayerBodyPart>();
}
ENGINE_DESCRIBE(TopDownPlayerBodyPart) {
  is.Base<BasePlayerBodyPart>();
}

IBattlePlayer* BasePlayerBodyPart::Player() {
  if (!_player) _player = Owner().GetComponentInParent<IBattlePlayer>();
  return _player.Get();
}
