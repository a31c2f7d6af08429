#include "game/uikit/SpriteAtlasCache.h"

#include <list>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Signs.h"

using namespace engine;

namespace {

using Key = std::pair<const SpriteAtlas*, std::string>;

struct Entry {
  Key key;
  Ref<Sprite> sprite;  // null after its atlas was destroyed; another atlas may then have the same address
  double lastAccessTime;
};

struct Cache {
  std::list<Entry> byUse;  // most recently used first
  std::map<Key, std::list<Entry>::iterator> byKey;
  Ref<Sprite> errorSprite;
  bool isListening = false;
  int requests = 0, hits = 0, atlasNullErrors = 0, notFoundErrors = 0;

  void Remove(std::list<Entry>::iterator entry) {
    byKey.erase(entry->key);
    byUse.erase(entry);
  }
};
Cache& TheCache() {
  static Cache cache;
  return cache;
}

void OnSceneUnloaded(const Scene&) {
  SpriteAtlasCache::ClearCache();
}

Sprite* GetSprite(const SpriteAtlas& atlas, std::string_view name) {
  Cache& cache = TheCache();
  const double now = Time::RealSinceStart();
  const Key key(&atlas, name);
  if (const auto found = cache.byKey.find(key); found != cache.byKey.end()) {
    const auto entry = found->second;
    if (entry->sprite && now - entry->lastAccessTime <= SpriteAtlasCache::CACHE_TTL_SECONDS) {
      ++cache.hits;
      entry->lastAccessTime = now;
      cache.byUse.splice(cache.byUse.begin(), cache.byUse, entry);
      return entry->sprite.Get();
    }
    cache.Remove(entry);
  }
  Sprite* const sprite = atlas.Find(name);
  if (!sprite) return nullptr;
  if (cache.byUse.size() >= SpriteAtlasCache::MAX_CACHE_SIZE) cache.Remove(std::prev(cache.byUse.end()));
  cache.byUse.push_front({key, sprite, now});
  cache.byKey[key] = cache.byUse.begin();
  return sprite;
}

}  // namespace

Sprite* SpriteAtlasCache::Sign(std::string_view spriteName) {
  return LoadSpriteFromAtlas(&Signs::All(), spriteName);
}

Sprite* SpriteAtlasCache::LoadSpriteFromAtlas(const SpriteAtlas* atlas, std::string_view spriteName,
                                              bool showDebugError) {
  Cache& cache = TheCache();
  ++cache.requests;
  if (!std::exchange(cache.isListening, true)) {
    Scenes::OnUnloaded.Add(&OnSceneUnloaded);
    App::OnLowMemory.Add(&ClearCache);
  }
  if (!atlas) {
    Log::Error(
        "[SpriteAtlasCache] CRITICAL ERROR: Cannot load sprite '{0}'. SpriteAtlas reference is null or the object has "
        "been destroyed!\nStats: Total={1}, AtlasNull={2}, NotFound={3}",
        spriteName, cache.requests, ++cache.atlasNullErrors, cache.notFoundErrors);
  } else if (spriteName.empty()) {
    Log::Error("[SpriteAtlasCache] ERROR: Sprite name is null or empty for atlas '{0}'", atlas->Name());
  } else if (Sprite* const sprite = GetSprite(*atlas, spriteName)) {
    return sprite;
  } else {
    Log::Error(
        "[SpriteAtlasCache] Error Load Sprite: {0} from atlas: {1}\nAvailable sprites in atlas: {2}\n"
        "Stats: Requests={3}, CacheHits={4}, Errors={5}",
        spriteName, atlas->Name(), atlas->Count(), cache.requests, cache.hits, ++cache.notFoundErrors);
  }
  return showDebugError ? GetErrorSprite() : nullptr;
}

Sprite* SpriteAtlasCache::GetErrorSprite() {
  Ref<Sprite>& sprite = TheCache().errorSprite;
  if (!sprite) sprite = Resources::Load<Sprite>("Gui/Icons/errorIcon");
  if (!sprite) {
    Log::Error(
        "[SpriteAtlasCache] CRITICAL: Error sprite not found at path: Gui/Icons/errorIcon\n"
        "Please ensure the error icon exists in Resources folder!");
  }
  return sprite.Get();
}

int SpriteAtlasCache::GetAtlasSpriteCount(const SpriteAtlas* atlas) {
  return atlas ? atlas->Count() : 0;
}

int SpriteAtlasCache::CacheSize() {
  return static_cast<int>(TheCache().byUse.size());
}

std::string SpriteAtlasCache::GetCacheStats() {
  const Cache& cache = TheCache();
  return Format(
      "SpriteAtlasCache Stats:\n  Cache Size: {0}/{1}\n  Total Requests: {2}\n  Cache Hits: {3} ({4:F1}%)\n"
      "  Atlas Null Errors: {5}\n  Sprite Not Found: {6}",
      CacheSize(), MAX_CACHE_SIZE, cache.requests, cache.hits, cache.hits * 100.0 / std::max(cache.requests, 1),
      cache.atlasNullErrors, cache.notFoundErrors);
}

void SpriteAtlasCache::ClearCache() {
  TheCache().byKey.clear();
  TheCache().byUse.clear();
}

void SpriteAtlasCache::ClearCacheImmediate() {
  ClearCache();
  TheCache().errorSprite = nullptr;
}

void SpriteAtlasCache::Cleanup() {
  if (!std::exchange(TheCache().isListening, false)) return;
  Scenes::OnUnloaded.Remove(&OnSceneUnloaded);
  App::OnLowMemory.Remove(&ClearCache);
  ClearCacheImmediate();
}
