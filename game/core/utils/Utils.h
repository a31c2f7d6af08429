#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/device/Device.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"
#include "game/core/utils/UtilsGeometry.h"

// This folder has helpers that know no manager: for text, numbers, bits, geometry and scene objects.

namespace engine {
class Camera;
class Component;
class Dictionary;
class SceneObject;
class Texture;
class Visual;
}  // namespace engine

// Two amounts as parts of their sum.
struct Ratio {
  float ratioA = 0, ratioB = 0;
  std::string ToString() const { return engine::Format("Ratio a={0}:b={1}", ratioA, ratioB); }
};

// The small helpers that the whole game shares.
namespace Utils {

// --- scene objects

// These answer whether they changed anything; a missing object is none to change.
bool ChangeSceneObjectActiveState(const engine::Ref<engine::SceneObject>& go, bool newState);
bool ChangeComponentEnableState(const engine::Ref<engine::Component>& comp, bool newState);
// Neither the component nor its object is missing or destroyed.
bool IsComponentAlive(const engine::Ref<engine::Component>& comp);
void SetLayerRecursively(engine::SceneObject& go, int layer);

using TransformPredicate = std::function<bool(const engine::SceneObject&)>;
// Removes every object whose name contains the text, or that the predicate accepts, with all below it, at once.
void DeleteChildsWithNameContainRecursive(engine::SceneObject& transform, std::string_view filter);
void DeleteChildsWithNameContainRecursive(engine::SceneObject& transform, const TransformPredicate& predicate);

using NamePredicate = std::function<bool(const std::string&)>;
bool isTransformContainChildWithName(const engine::SceneObject& transform, std::string_view name);
// The nearest of the object and its ancestors with this name, or null.
engine::SceneObject* MoveUpWhile(engine::SceneObject& child, std::string_view parentName);
// The first from here down, parents before children, or null.
engine::SceneObject* FindTransformRecursively(engine::SceneObject& current, const NamePredicate& namePredicate);
engine::SceneObject* FindTransformRecursively(engine::SceneObject& current, std::string_view partialName);
// Appends all below `current` in the same order, without itself.
void FindTransformChilds(const engine::SceneObject& current, const NamePredicate& namePredicate,
                         std::vector<engine::SceneObject*>& finded);
// Appends the names from here down that fail LatinStringValidation.
void getInvalidNames(const engine::SceneObject& tr, std::vector<std::string>& namesResult);

// "Root/Body/Hand/", then `path`.
std::string GetTransformPath(const engine::SceneObject& transform, std::string_view path = {});
// The same from the highest ancestor up to which the predicate accepts every name.
std::string BuildTransformPath(const engine::SceneObject& transform, std::string_view path,
                               const NamePredicate& TransformLevelPredicate);
// The same from `stopParent` on, or from below it.
std::string GetPathToParent(const engine::SceneObject& transform, const engine::SceneObject& stopParent,
                            bool includeParent);
// "Root/Body/Hand"; empty for a missing object.
std::string GetFullPath(const engine::SceneObject* transform);

enum class Space { World, Self };
// The scale is always the local one.
void CopyScaleRotationPosition(engine::SceneObject& currentTr, const engine::SceneObject& copyFromTr, Space space);

// What is drawn from here down on objects with such names, sleeping ones included.
std::vector<engine::Visual*> FindRenderers(engine::SceneObject& current, std::string_view partialName);
// "Lod2" of "Tree_Lod2"; empty where the name has no such part.
std::string_view IdentifyLODName(std::string_view name);
// 2 for "Tree_Lod2"; -1 without a number.
int ParseNameIntoLODIndex(std::string_view name);
// What is drawn from here down, by the levels of detail in the names. Names without one are left out.
std::map<int, std::vector<engine::Visual*>> GetLODsMapping(engine::SceneObject& root);

// What the camera sees of these layers. Null without a graphics driver.
std::unique_ptr<engine::Texture> ScreenshotByCamera(int width, int height, engine::Camera& camera,
                                                    uint32_t cullingMask);
// The width and height that a camera sees at this distance.
engine::Vec2 ScreenSizeInWorld(const engine::Camera& c, float z);

// --- teams and their skins: the wear type Shirts carries the skin of Swat, Pants that of Terror

bool IsCCWearTypeReservedForSkin(CCWearType wt);
bool IsSkinWearIsSkin(SkinWearType skinWearType);
bool IsWearMustContainDefault(CCWearType wt);
CCWearType GetWearByTeam(BattleTeam team);
SkinWearType GetSkinWearByTeam(BattleTeam team);
BattleTeam GetTeamByWear(CCWearType wearType);
BattleTeam GetTeamBySkinWear(SkinWearType skinWearType);
BattleTeam GetOpositeTeam(BattleTeam team);  // Swat for None
SkinWearType ToSkinWearType(CCWearType wearType);
int ToArrayIndex(BattleTeam team);  // Swat 0, Terror 1, None -2

// --- rules of the game

// The kill feed's sprite for a weapon or grenade.
std::string GetFragSpriteName(std::string_view systemName);
bool IsWeaponImpliesSniperOverlay(std::string_view modelName, WeaponType weaponType);

// --- texts and numbers

std::string GetMoneyFormattedStr(int64_t money);  // "1 234 567"
std::string Vector2ToStringPrecisely(engine::Vec2 v);
std::string Vector3ToStringPrecisely(const engine::Vec3& v);
std::string Truncate(std::string_view value, size_t maxLength);  // in UTF-16 units, as the servers count
std::string StripBBCode(std::string_view text);                  // without "[b]" and its like
bool DoesStringContainAnyCharacterExceptOfSpaces(std::string_view str);
bool LatinStringValidation(std::string_view str);  // letters, digits, underscores and a few marks, but no blanks
std::string ReplacePathSlashes(std::string path);  // "\" to "/"
// -1, 0 or 1. Numbers that only one version has do not count: "1.2" equals "1.2.5".
int CompareVersion(std::string_view Version1, std::string_view Version2);
std::string WrapJsonArray(std::string_view json);  // {"items":json}
// Logs a long text in pieces.
void CutAndLog(std::string_view str, std::string_view logPrefix, size_t maxRowCharactersCount);
// A code for the player to show; another one for every call.
std::string GetUserCode(int id);
// The files below a folder with this ending, without the folder and the ending, by name.
std::vector<std::string> GetFilenamesFromDirectory(const std::string& mainPath, std::string_view Extension);
// A vector as the realtime servers send it, under the keys 1, 2 and 3.
engine::Vec3 FromHashtable(const engine::Dictionary& vectorHashtable);

inline Ratio CalculateRatio(float a, float b) {
  return {a / (a + b), b / (a + b)};
}

// --- the device

struct DevicePerfomance {
  int qualityLevelIndex;
  int fps;
  bool enableFog;
  bool operator==(const DevicePerfomance&) const = default;
};
// The graphics that a device with this one's memory starts with.
DevicePerfomance TryCheckPerfomance();
inline const std::string& GetDeviceID() {
  return engine::Device().uniqueId;
}
void PrintDeviceIDsInfo();
// The game's language for a device language, both by their English names.
std::string_view GetRelatedLanguage(std::string_view lang);

// --- lists

// Any element; the default value of an empty list.
template <std::ranges::random_access_range R>
std::ranges::range_value_t<R> PickRandomly(const R& pickFrom) {
  const int count = static_cast<int>(std::ranges::size(pickFrom));
  if (count == 0) return {};
  return pickFrom[engine::Random::Range(0, count)];
}

template <class T>
void Shuffle(std::vector<T>& list) {
  for (int n = static_cast<int>(list.size()); n > 1; --n) std::swap(list[engine::Random::Range(0, n)], list[n - 1]);
}

// Moves each element, from the last on, to the place that the handler names; 0 and places outside leave it.
template <class T>
void ReorderList(std::vector<T>& list, const std::function<int(const T&)>& orderHandler) {
  const int count = static_cast<int>(list.size());
  for (int i = count - 1; i >= 0; --i) {
    const int target = orderHandler(list[i]);
    if (target <= 0 || target >= count) continue;
    T moved = std::move(list[i]);
    list.erase(list.begin() + i);
    list.insert(list.begin() + target, std::move(moved));
  }
}

// "[a, b, c]"; empty for an empty list.
template <std::ranges::input_range R>
std::string ArrayToString(const R& array) {
  std::string text;
  for (const auto& element : array) text += (text.empty() ? "[" : ", ") + engine::ToText(element);
  return text.empty() ? text : text + "]";
}

template <class M>
std::vector<typename M::mapped_type> ConvertDictValuesToArray(const M& dict) {
  const auto values = std::views::values(dict);
  return {values.begin(), values.end()};
}

}  // namespace Utils
