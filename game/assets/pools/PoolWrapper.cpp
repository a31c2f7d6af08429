#include "game/assets/pools/PoolWrapper.h"

#include "game/assets/pools/ResourceLoader.h"

using namespace engine;

ENGINE_DESCRIBE(PoolWrapper::PoolInfo) {
  is.Fields<&PoolInfo::GroupsCount, &PoolInfo::ItemsCount, &PoolInfo::TotalObjectsCount>();
}

PoolWrapper::PoolWrapper() = default;
PoolWrapper::~PoolWrapper() = default;

void PoolWrapper::Init() {
  if (!_groups.empty()) return;
  for (const EnumInfo::Entry& entry : EnumInfoOf(GroupKey{}).Entries()) {
    const auto key = static_cast<GroupKey>(entry.value);
    Group& group = _groups[key];
    group.holder = &SceneObject::Create(entry.name, &Owner());
    if (key == GroupKey::MapItems || key == GroupKey::Tutorials) {
      group.loader = std::make_unique<ResourceLoader>(entry.name);
    }
  }
}

void PoolWrapper::AddObjectToPool(GroupKey gk, SceneObject* go, bool changeParent) {
  if (go) AddObjectToPool(gk, go, go->Name(), changeParent);
}

void PoolWrapper::AddObjectToPool(GroupKey gk, SceneObject* go, std::string_view name, bool changeParent) {
  const auto group = _groups.find(gk);
  if (group == _groups.end() || !Ref(go)) return;
  auto& pooled = group->second.objects[std::string(name)];
  if (std::find(pooled.begin(), pooled.end(), go) != pooled.end()) {
    return Log::Error("[AddObjectToPool] Already exist. name={0}, go={1}", name, go->Name());
  }
  pooled.push_back(go);
  if (changeParent) go->SetParent(group->second.holder.Get());
  for (IPoolObject* listener : go->GetComponentsInChildren<IPoolObject>()) listener->OnSendToPool();
}

SceneObject* PoolWrapper::GetFromPool(GroupKey gk, std::string_view name, bool changeParent) {
  if (CountInPool(gk, name) == 0) return nullptr;
  auto& pooled = _groups[gk].objects.find(name)->second;
  SceneObject* const go = pooled.front().Get();
  pooled.pop_front();
  if (!go) return GetFromPool(gk, name, true);
  for (IPoolObject* listener : go->GetComponentsInChildren<IPoolObject>()) listener->OnPop();
  if (changeParent) go->SetParent(nullptr);
  return go;
}

int PoolWrapper::CountInPool(GroupKey gk, std::string_view name) const {
  const auto group = _groups.find(gk);
  if (group == _groups.end()) return 0;
  const auto pooled = group->second.objects.find(name);
  return pooled != group->second.objects.end() ? static_cast<int>(pooled->second.size()) : 0;
}

ResourceLoader* PoolWrapper::GetLoader(GroupKey key) const {
  const auto group = _groups.find(key);
  return group != _groups.end() ? group->second.loader.get() : nullptr;
}

SceneObject* PoolWrapper::GetObjectInstance(GroupKey groupKey, const std::string& name) {
  SceneObject* const pooled = GetFromPool(groupKey, name, true);
  return pooled ? pooled : GetObjectInstantiate(groupKey, name);
}

SceneObject* PoolWrapper::GetObjectInstantiate(GroupKey groupKey, const std::string& name) {
  ResourceLoader* const loader = GetLoader(groupKey);
  const SceneObject* const source = loader ? loader->GetObject(name) : nullptr;
  if (!source) {
    Log::Error("[PoolWrapper.GetObjectInstantiate(...)] Have no resource object. groupKey={0}, name={1}", groupKey,
               name);
    return nullptr;
  }
  SceneObject& made = SceneObject::Clone(*source);
  SceneObject::KeepAcrossScenes(made);
  made.SetName(name);
  return &made;
}

void PoolWrapper::PreloadToPool(GroupKey gk, const std::string& name, int objectCopiesCount) {
  for (int count = CountInPool(gk, name); count < objectCopiesCount; ++count) {
    SceneObject* const made = GetObjectInstantiate(gk, name);
    if (!made) return;
    AddObjectToPool(gk, made, true);
  }
}

void PoolWrapper::CleanByGroup(GroupKey group) {
  const auto found = _groups.find(group);
  if (found == _groups.end()) return;
  for (auto& [name, filed] : found->second.objects) {
    for (const Ref<SceneObject>& go : std::exchange(filed, {})) SceneObject::Destroy(go.Get());
  }
}

void PoolWrapper::CleanAfterBattle() {
  const PoolInfo before = GetInfo();
  for (const auto& [key, group] : _groups) {
    if (key != GroupKey::Wear && key != GroupKey::AnimatorAsset && key != GroupKey::Tutorials) CleanByGroup(key);
  }
  Log::Info("[PoolWrapper] Cleaned from {0} to {1}", before, GetInfo());
}

PoolWrapper::PoolInfo PoolWrapper::GetInfo() const {
  PoolInfo info{.GroupsCount = static_cast<int>(_groups.size())};
  for (const auto& [key, group] : _groups) {
    info.ItemsCount += static_cast<int>(group.objects.size());
    for (const auto& [name, filed] : group.objects) info.TotalObjectsCount += static_cast<int>(filed.size());
  }
  return info;
}
