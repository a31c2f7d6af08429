#include "game/assets/pools/ResourceLoader.h"

#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

bool ResourceLoader::AddFile(const std::string& path) {
  if (std::ranges::count(_files, path) > 0) return false;
  _files.push_back(path);
  return true;
}

void ResourceLoader::PrepareFiles2Load() {
  std::string manifest;
  if (!Resources::ReadText(Format("templates/{0}/_pool_wrapper", _groupWorkFolder), manifest)) {
    return Log::Error("[ResourceGroup] InitializeContent group: {0}/_pool_wrapper not found", _groupWorkFolder);
  }
  for (size_t at = 0; at < manifest.size();) {
    const size_t end = std::min(manifest.find_first_of("\r\n", at), manifest.size());
    const std::string line = manifest.substr(at, end - at);
    if (line.find_first_not_of(" \t") != std::string::npos) AddFile(line);
    at = end + 1;
  }
}

void ResourceLoader::InitializeContent() {
  if (_isLoading) return;
  if (_counter > 0) {
    Log::Info("[ResourceGroup] Already initialize {0} Count: {1}", _groupWorkFolder, _groupContent.size());
    return OnLoadAll();
  }
  PrepareFiles2Load();
  _isLoading = !_files.empty();
  if (_isLoading) TaskQueue::Post({this, &ResourceLoader::LoadNextFile});
}

void ResourceLoader::LoadNextFile() {
  const std::string path = _files[_counter++];
  if (SceneObject* const loaded = Templates::Load(path)) {
    Ref<SceneObject>& known = _groupContent[loaded->Name()];
    if (!known) known = loaded;
    if (known != loaded) Log::Error("[ResourceGroup] Already Exist {0}", loaded->Name());
    OnLoad(*loaded);
  } else {
    ExceptionAnalytic::Instance().AddException("[ResourceGroup] Cannot load {0} asset is null", path);
  }
  _isLoading = _counter < _files.size();
  _isLoading ? TaskQueue::Post({this, &ResourceLoader::LoadNextFile}) : OnLoadAll();
}

SceneObject* ResourceLoader::GetObject(const std::string& name) {
  if (const auto known = _groupContent.find(name); known != _groupContent.end() && known->second) {
    return known->second.Get();
  }
  const std::string path = _groupWorkFolder + "/" + name;
  SceneObject* const loaded = Templates::Load(path);
  if (!loaded) {
    Log::Error("cant load resource - {0}", path);
  } else if (Ref<SceneObject>& known = _groupContent[loaded->Name()]; !known) {
    known = loaded;
  }
  return loaded;
}
