#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "game/core/singletons/SceneSingleton.h"

// This folder keeps objects for reuse, and loads what they are made from.

class ResourceLoader;

// The families of pooled objects.
ENGINE_ENUM(GroupKey, int32_t, ThirdLookGrenade = 18, FirstLookGrenade = 19, ThirdLookKillstreak = 20,
            FirstLookKillstreak = 21, ThirdLookBooster = 22, FirstLookBooster = 23, Characters = 1, MapItems = 5,
            FirstLookWeaponEffects = 3, ThirdLookWeaponEffects = 4, Tutorials = 8, ThirdLookWeapon = 16,
            FirstLookWeapon = 17, FirstLookWeaponPart = 33, ThirdLookWeaponPart = 34, BattleUnit = 24, Wear = 35,
            AnimatorAsset = 36);

// A component that wants to hear when its object, while active, enters or leaves a pool.
class IPoolObject {
 public:
  virtual void OnPop() = 0;
  virtual void OnSendToPool() = 0;
  virtual void AddToPool() = 0;  // called by the owner: the object files itself

 protected:
  ~IPoolObject() = default;
};

// Keeps models, fighters and map items for their next use, by group and name, first in, first out. It switches nothing
// on or off and limits nothing: that is up to the owners.
class PoolWrapper : public SceneSingleton<PoolWrapper> {
 public:
  PoolWrapper();
  ~PoolWrapper() override;
  // Before it, nothing is taken in. A second call changes nothing.
  void Init();

  // With `changeParent` an object goes below its group's holder, and comes back without a parent.
  void AddObjectToPool(GroupKey gk, engine::SceneObject* go, std::string_view name, bool changeParent);
  void AddObjectToPool(GroupKey gk, engine::SceneObject* go, bool changeParent);            // under its own name
  engine::SceneObject* GetFromPool(GroupKey gk, std::string_view name, bool changeParent);  // null: there is none
  int CountInPool(GroupKey gk, std::string_view name) const;

  // Map items and the tutorial's markers have a loader, which makes what the pool lacks. Null for the other groups.
  ResourceLoader* GetLoader(GroupKey key) const;
  engine::SceneObject* GetObjectInstance(GroupKey groupKey, const std::string& name);
  void PreloadToPool(GroupKey gk, const std::string& name, int objectCopiesCount);  // tops it up

  void CleanByGroup(GroupKey group);
  // All but wears, animators and the tutorial's markers.
  void CleanAfterBattle();

  struct PoolInfo {
    int GroupsCount = 0, ItemsCount = 0, TotalObjectsCount = 0;
    static void Describe(engine::ClassBuilder<PoolInfo>& is);
  };
  PoolInfo GetInfo() const;

 private:
  struct Group {
    engine::Ref<engine::SceneObject> holder;
    std::unique_ptr<ResourceLoader> loader;
    std::map<std::string, std::deque<engine::Ref<engine::SceneObject>>, std::less<>> objects;
  };
  engine::SceneObject* GetObjectInstantiate(GroupKey groupKey, const std::string& name);

  std::map<GroupKey, Group> _groups;
};
