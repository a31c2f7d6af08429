#pragma once

#include "engine/audio/AudioSource.h"
#include "game/assets/audio/SoundBanks.h"

// Plays the sounds of planting and defusing for the local player. A component of the arms, whose animations call it.
class BombToolSounds : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<BombToolSounds>& is);

 private:
  void OnPushButton();  // plays the sound of a key of the bomb, or of a wire that is cut

  engine::Ref<GameModeItemAudioAssetData> _bank;
};
