#pragma once

#include <string>
#include <string_view>

namespace engine {
class Sprite;
class SpriteAtlas;
}  // namespace engine

// The one place where the game asks for a picture by its name. One that is missing is logged, and seen on the screen
// as the error icon. For the main thread.
class SpriteAtlasCache {
 public:
  static constexpr size_t MAX_CACHE_SIZE = 500;     // beyond it, the one that was used longest ago goes
  static constexpr double CACHE_TTL_SECONDS = 300;  // without use

  // One of the game's signs, from assets/signs/.
  static engine::Sprite* Sign(std::string_view spriteName);
  // Without `showDebugError`, null for one that is missing.
  static engine::Sprite* LoadSpriteFromAtlas(const engine::SpriteAtlas* atlas, std::string_view spriteName,
                                             bool showDebugError = true);
  static engine::Sprite* GetErrorSprite();
  static int GetAtlasSpriteCount(const engine::SpriteAtlas* atlas);

  static int CacheSize();
  static std::string GetCacheStats();
  // The end of a scene does it, and a system that is short of memory.
  static void ClearCache();
  static void ClearCacheImmediate();  // the error icon too
  static void Cleanup();              // and listens to neither until the next look-up
};
