#include "game/battle/hands/bomb/BombToolSounds.h"

#include "game/battle/views/items/ItemSounds.h"

using namespace engine;

ENGINE_DESCRIBE(BombToolSounds) {
  is.Fields<&BombToolSounds::_bank>();
  is.Methods<&BombToolSounds::OnPushButton>();
}

void BombToolSounds::OnPushButton() {
  AudioSource* const source = GetComponent<AudioSource>();
  if (source && _bank) ItemSounds::Play(*source, PickClip(_bank->sounds));
}
