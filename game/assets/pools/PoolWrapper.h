#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "game/core/singletons/SceneSingleton.h"

// This folder has pools of objects for reuse, and the loaders of their templates.

class ResourceLoader;

// The kinds of pooled objects.
ENGINE_ENUM(GroupKey, int32_t, ThirdLookGrenade = 18, FirstLookGrenade = 19, ThirdLookKillstreak = 20,
            FirstLookKillstreak = 21, ThirdLookBooster = 22, FirstLookBooster = 23, Characters = 1, MapItems = 5,
            FirstLookWeaponEffects = 3, ThirdLookWeaponEffects = 4, Tutorials = 8, ThirdLookWeapon = 16,
            FirstLookWeapon = 17, FirstLookWeaponPart = 33, ThirdLookWeaponPart = 34, BattleUnit = 24, Wear = 35,
            AnimatorAsset = 36);

// Interface of components that are notified when their object is put into a pool or taken from it. Components of
// inactive objects are not notified.
class IPoolObject {
 public:
  virtual void OnPop() = 0;
  virtual void OnSendToPool() = 0;
  virtual void AddToPool() = 0;  // adds the object to its pool

 protected:
  ~IPoolObject() = default;
};

// Stores models, fighters and map items for reuse, by group and name; the oldest is reused first. It neither activates
// nor deactivates objects, and has no size limit: the owners are responsible for that.
class PoolWrapper : public SceneSingleton<PoolWrapper> {
 public:
  PoolWrapper();
  ~PoolWrapper() override;
  // Must be called before objects can be added. Further calls have no effect.
  void Init();

  // Adds an object to the pool. With `changeParent`, objects in the pool are children of the group's object, and are
  // returned without a parent.
  void AddObjectToPool(GroupKey gk, engine::SceneObject* go, std::string_view name, bool changeParent);
  // Uses the object's own name.
  void AddObjectToPool(GroupKey gk, engine::SceneObject* go, bool changeParent);
  engine::SceneObject* GetFromPool(GroupKey gk, std::string_view name, bool changeParent);  // null if the pool is empty
  int CountInPool(GroupKey gk, std::string_view name) const;

  // The loader that creates objects if the pool is empty. Only map items and the tutorial's markers have one; null for
  // other groups.
  ResourceLoader* GetLoader(GroupKey key) const;
  engine::SceneObject* GetObjectInstance(GroupKey groupKey, const std::string& name);
  // Creates objects until the pool has `objectCopiesCount` of them.
  void PreloadToPool(GroupKey gk, const std::string& name, int objectCopiesCount);

  void CleanByGroup(GroupKey group);
  // Destroys all objects except clothes, animators and the tutorial's markers.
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
