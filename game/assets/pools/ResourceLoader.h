#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// Loads the templates of one folder for a pool. The templates listed in the folder's "_pool_wrapper" (one path per
// line) can be loaded in advance, one per frame. All others are loaded on demand.
class ResourceLoader : public engine::Object {
 public:
  explicit ResourceLoader(std::string groupWorkFolder) : _groupWorkFolder(std::move(groupWorkFolder)) {}

  bool AddFile(const std::string& path);  // returns false if it is already listed
  void InitializeContent();
  engine::Event<engine::SceneObject&> OnLoad;
  engine::Event<> OnLoadAll;  // raised when loading has been attempted for every listed file

  // Returns the template with this name. If there is none, logs an error and returns null.
  engine::SceneObject* GetObject(const std::string& name);

 private:
  void PrepareFiles2Load();
  void LoadNextFile();

  const std::string _groupWorkFolder;
  std::map<std::string, engine::Ref<engine::SceneObject>> _groupContent;  // by template name
  std::vector<std::string> _files;
  size_t _counter = 0;  // number of files for which loading has been attempted
  bool _isLoading = false;
};
