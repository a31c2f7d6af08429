#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// The templates of one folder, for a pool. Those that the folder's "_pool_wrapper" lists, one path a line, can be read
// ahead, one a frame; any other is read when it is asked for.
class ResourceLoader : public engine::Object {
 public:
  explicit ResourceLoader(std::string groupWorkFolder) : _groupWorkFolder(std::move(groupWorkFolder)) {}

  bool AddFile(const std::string& path);  // false when it is listed already
  void InitializeContent();
  engine::Event<engine::SceneObject&> OnLoad;
  engine::Event<> OnLoadAll;  // when every listed file has been tried

  engine::SceneObject* GetObject(const std::string& name);  // null, with an error, when there is none

 private:
  void PrepareFiles2Load();
  void LoadNextFile();

  const std::string _groupWorkFolder;
  std::map<std::string, engine::Ref<engine::SceneObject>> _groupContent;  // by the templates' names
  std::vector<std::string> _files;
  size_t _counter = 0;  // files that have been tried
  bool _isLoading = false;
};
