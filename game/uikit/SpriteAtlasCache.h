#pragma once

#include <string>
#include <string_view>

namespace engine {
class Sprite;
class SpriteAtlas;
}  // namespace engine

// Loads sprites by name. A missing sprite is logged and replaced by the error icon. Main thread only.
class SpriteAtlasCache {
 public:
  static constexpr size_t MAX_CACHE_SIZE = 500;     // limit; the least recently used sprite is removed first
  static constexpr double CACHE_TTL_SECONDS = 300;  // time after which an unused sprite is removed

  // Returns a sign of assets/signs/.
  static engine::Sprite* Sign(std::string_view spriteName);
  // If the sprite is missing, returns the error icon, or null if `showDebugError` is false.
  static engine::Sprite* LoadSpriteFromAtlas(const engine::SpriteAtlas* atlas, std::string_view spriteName,
                                             bool showDebugError = true);
  static engine::Sprite* GetErrorSprite();
  static int GetAtlasSpriteCount(const engine::SpriteAtlas* atlas);

  static int CacheSize();
  static std::string GetCacheStats();
  // Called at the end of a scene, and when the system is low on memory.
  static void ClearCache();
  static void ClearCacheImmediate();  // also removes the error icon
  static void Cleanup();              // also unsubscribes from the events that clear the cache, until the next access
};
