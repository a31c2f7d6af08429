/*
 * Finds asset files below the root, reads them and keeps one shared copy per key in the Store.
 * Load does so in one go; LoadAsync locates the file first, lets a worker run Fetch, and returns
 * to the main thread for Finish. Finish is common to both: it stores what a registered reader has
 * made, or hands the JSON text to ReadData. ReadData fills an object by its class description, and
 * ReadReference calls Load again for the assets it refers to. The Store has no lock, so loading
 * and unloading belong on the main thread.
 */
#include "engine/storage/Resources.h"

#include <filesystem>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/json/Json.h"
#include "engine/storage/FileErrors.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

struct Kind {
  // With the dot, in order of preference: Locate takes the first one that exists.
  std::vector<std::string> fileExtensions;
  Resources::Reader read;  // null for data assets, which are read by their class description
};

const Kind kData = {{".json"}, nullptr};

std::unique_ptr<Asset> ReadTextAsset(const std::string& bytes, const std::string&) {
  auto asset = std::make_unique<TextAsset>();
  asset->text = bytes;
  return asset;
}

// Never destroyed, because readers are registered before `main`, and assets are unloaded after it.
struct Store {
  std::string root;
  std::map<std::type_index, Kind> kinds = {{typeid(TextAsset), {{".txt", ".json", ".csv", ".xml"}, &ReadTextAsset}}};
  std::map<std::pair<std::type_index, std::string>, std::unique_ptr<Asset>> assets;
  Resources::ReferenceReader readReference = nullptr;
  std::string missing;  // name of the last missing file to which a data asset refers
};
Store& TheStore() {
  static Store& store = *new Store;
  return store;
}

// A class without a registered reader counts as a data asset. The reference stays valid while
// other classes are registered, which LoadAsync relies on.
const Kind& KindOf(const ClassInfo& type) {
  const auto found = TheStore().kinds.find(type.Type());
  return found != TheStore().kinds.end() ? found->second : kData;
}

// Returns the key of a loaded asset. A data file is loaded as one asset, even if callers request it as different
// classes.
std::pair<std::type_index, std::string> KeyOf(std::string_view path, const ClassInfo& type) {
  // A TextAsset and a data asset may thus both be loaded from the same .json file, under different
  // keys.
  return {KindOf(type).read ? type.Type() : typeid(Asset), std::string(path)};
}

Asset* FindLoaded(std::string_view path, const ClassInfo& type) {
  const auto found = TheStore().assets.find(KeyOf(path, type));
  return found != TheStore().assets.end() ? found->second.get() : nullptr;
}

// The folder "assets" beside the program, or beside one of the folders that contain it.
std::string DefaultRoot() {
  std::error_code ignored;
  // For /opt/game/bin/run this tries /opt/game/bin/assets, /opt/game/assets, /opt/assets and
  // /assets. If the link cannot be read, the path is empty and the loop is skipped.
  for (fs::path folder = fs::read_symlink("/proc/self/exe", ignored); folder.has_relative_path();) {
    folder = folder.parent_path();
    if (fs::is_directory(folder / "assets", ignored)) return folder / "assets";
  }
  return "assets";
}

bool IsInside(const fs::path& place) {
  std::error_code ignored;  // a path that does not exist counts as outside
  const fs::path root = fs::canonical(Resources::Root(), ignored);
  const fs::path real = fs::canonical(place, ignored);
  // Compares whole folder names, so /game/assets2 is not inside /game/assets.
  return std::mismatch(root.begin(), root.end(), real.begin(), real.end()).first == root.end();
}

// Finds the file with this path and one of the extensions. Empty if there is none, or if it is outside the assets.
fs::path Locate(std::string_view path, std::span<const std::string> fileExtensions) {
  const fs::path asked(path);
  // Looks for ".." as a whole part of the path: "a/../b" is refused, "a..b" is not.
  bool isRefused = asked.is_absolute() || std::ranges::find(asked, "..") != asked.end();
  for (auto ending = fileExtensions.begin(); !isRefused && ending != fileExtensions.end(); ++ending) {
    const fs::path place = Resources::Root() / fs::path(std::string(path) + *ending);
    std::error_code ignored;
    if (!fs::exists(place, ignored)) continue;
    if (IsInside(place)) return place;
    isRefused = true;  // a symbolic link leads out of the assets
  }
  std::error_code ignored;
  if (isRefused) {
    Log::Error("[Resources] \"{0}\" leads out of the assets", path);
  } else if (fs::is_regular_file(Resources::Root() / asked, ignored)) {
    Log::Warning("[Resources] \"{0}\": leave out the file's ending", path);
  }
  return {};
}

// The result of the part of a load that runs on a worker thread.
struct FetchedAsset {
  std::string bytes;
  // Null for a data asset. That is read on the main thread, because its fields may refer to other assets.
  std::unique_ptr<Asset> asset;
};

FetchedAsset Fetch(const Kind& kind, const fs::path& file) {
  FetchedAsset fetched{ReadFile(file), nullptr};
  if (kind.read) Log::Guard("Resources", [&] { fetched.asset = kind.read(fetched.bytes, file); });
  return fetched;
}

void ReadReference(const Json& path, const TypeInfo& type, void* reference) {
  if (path.Text().empty()) return;
  const auto readOther = TheStore().readReference;
  Asset* const asset = Resources::Load(path.Text(), type.classInfo());
  if (asset && type.setObject(reference, asset)) return;
  if (readOther && readOther(path.Text(), type, reference)) return;
  // ReadData passes this name on as the cause. If A refers to a damaged B, the error of B has been
  // logged already, and the report for A takes it over instead of logging a second one.
  TheStore().missing = FileErrors::NameOfData(path.Text());
  throw JsonError(Format("there is no {0} at {1}", type.classInfo().Name(), path.Write()));
}

}  // namespace

void LoadHandle::Cancel() {
  if (!_state) return;
  // The flag stops a task that is already queued; clearing the callback frees what it holds.
  _state->isDone = true;
  _state->callback = nullptr;
}

LoadHandle LoadHandle::Later(Callback<> done) {
  LoadHandle handle;
  handle._state = std::make_shared<State>();
  TaskQueue::Post({kNoOwner, [state = handle._state, done] {
                     if (!std::exchange(state->isDone, true)) done();
                   }});
  return handle;
}

void Resources::SetRoot(const std::string& folder) {
  // Assets from the old folder would otherwise be returned for the same paths in the new one.
  UnloadAll();
  TheStore().root = folder;
}

const std::string& Resources::Root() {
  std::string& root = TheStore().root;
  if (root.empty()) root = DefaultRoot();
  return root;
}

Asset* Resources::Load(std::string_view path, const ClassInfo& type) {
  if (Asset* const loaded = FindLoaded(path, type)) return loaded;
  const Kind& kind = KindOf(type);
  const fs::path file = Locate(path, kind.fileExtensions);
  if (file.empty()) return nullptr;
  FetchedAsset fetched = Fetch(kind, file);
  return Finish(path, type, fetched.bytes, std::move(fetched.asset));
}

LoadHandle Resources::LoadAsync(std::string_view path, const ClassInfo& type, Callback<Asset*> done) {
  LoadHandle handle;
  handle._state = std::make_shared<LoadHandle::State>(LoadHandle::State{false, std::move(done)});
  const auto finish = [state = handle._state](Asset* asset) {
    // Marked as done before the call, so the callback runs at most once and already sees IsDone as
    // true.
    if (std::exchange(state->isDone, true)) return;
    std::exchange(state->callback, nullptr)(asset);
  };
  Asset* const loaded = FindLoaded(path, type);
  const Kind& kind = KindOf(type);
  const fs::path file = loaded ? fs::path() : Locate(path, kind.fileExtensions);
  if (file.empty()) {
    // Here the asset is loaded already or cannot be found. The Ref becomes null if it is unloaded
    // before the task runs.
    TaskQueue::Post({kNoOwner, [finish, asset = Ref<Asset>(loaded)] { finish(asset.Get()); }});
    return handle;
  }
  auto fetched = std::make_shared<FetchedAsset>();
  TaskQueue::RunInBackground(
      [fetched, &kind, file] { *fetched = Fetch(kind, file); },
      {kNoOwner, [fetched, finish, &type, path = std::string(path)] {
         // Finishing a second time would replace the stored asset and destroy the one that others
         // point to. After Cancel, the asset is still finished and stored; only the callback is
         // skipped.
         Asset* const meanwhile = FindLoaded(path, type);  // another call may have loaded it
         finish(meanwhile ? meanwhile : Finish(path, type, fetched->bytes, std::move(fetched->asset)));
       }});
  return handle;
}

Asset* Resources::Finish(std::string_view path, const ClassInfo& type, const std::string& bytes,
                         std::unique_ptr<Asset> asset) {
  if (!KindOf(type).read) return ReadData(path, type, bytes);
  if (asset) return &Keep(path, type, std::move(asset));
  Log::Error("[Resources] \"{0}\" is damaged", path);
  return nullptr;
}

// The asset is named but not stored. Data assets give null here, because Fetch makes no object for
// them.
std::unique_ptr<Asset> Resources::ReadOwn(std::string_view path, const ClassInfo& type) {
  const Kind& kind = KindOf(type);
  const fs::path file = Locate(path, kind.fileExtensions);
  std::unique_ptr<Asset> asset = file.empty() ? nullptr : Fetch(kind, file).asset;
  if (asset) Name(*asset, path);
  return asset;
}

void Resources::Name(Asset& asset, std::string_view path) {
  asset._path = path;
  // "Gui/Icons/rifle" becomes "rifle". Without a slash, npos + 1 is 0 and the whole path is the
  // name.
  asset._name = path.substr(path.rfind('/') + 1);
}

Asset& Resources::Keep(std::string_view path, const ClassInfo& type, std::unique_ptr<Asset> asset) {
  Name(*asset, path);
  return *(TheStore().assets[KeyOf(path, type)] = std::move(asset));
}

Asset* Resources::ReadData(std::string_view path, const ClassInfo& type, const std::string& text) {
  Asset* kept = nullptr;
  try {
    const Json json = Json::ParseAuthored(text);
    const std::string& name = json.Has("class") ? json["class"].Text() : type.Name();
    // The class in the file wins over the requested one. If the two do not fit, the cast in the
    // Load template gives null.
    const ClassInfo* const own = json.Has("class") ? ClassInfo::Find(name) : &type;
    std::unique_ptr<Object> made = own ? own->NewObject() : nullptr;
    Asset* const asset = dynamic_cast<Asset*>(made.get());
    if (!asset) throw JsonError(Format("{0} is no class of data assets", name));
    made.release();
    for (const auto& [key, value] : json.Members()) {
      if (key == "class" || own->FindField(key)) continue;
      Log::Warning("[Resources] \"{0}\": {1} has no member \"{2}\"", path, own->Name(), key);
    }
    // Store the asset before reading its fields, because two assets may refer to each other.
    kept = &Keep(path, type, std::unique_ptr<Asset>(asset));
    ReadJson(json, *own, own->Instance(*kept), &ReadReference);
    FileErrors::Forget(FileErrors::NameOfData(path));
  } catch (const JsonError& error) {
    // Taking `missing` also clears it, so a later error of another kind is not blamed on this
    // file.
    FileErrors::Report(FileErrors::NameOfData(path),
                       Format("[Resources] \"{0}\" cannot be read: {1}", path, error.what()),
                       std::exchange(TheStore().missing, {}));
    // Removes the half-read asset from the Store. If parsing failed, `kept` is still null and
    // matches no entry.
    Unload(std::exchange(kept, nullptr));
  }
  return kept;
}

std::vector<std::string> Resources::FindAll(std::string_view folder, const ClassInfo& type) {
  std::vector<std::string> paths;
  const std::string here[] = {""};
  const fs::path place = Locate(folder, here);
  if (!fs::is_directory(place)) return paths;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(place)) {
    // Relative to the root and not to the folder, so Load accepts the result: FindAll of "Weapons"
    // gives "Weapons/rifle" for Weapons/rifle.json.
    const std::string path = entry.path().lexically_relative(Root());
    for (const std::string& ending : KindOf(type).fileExtensions) {
      if (path.ends_with(ending)) paths.push_back(path.substr(0, path.size() - ending.size()));
    }
  }
  std::ranges::sort(paths);
  return paths;
}

void Resources::Unload(Asset* asset) {
  auto& assets = TheStore().assets;
  const auto found = std::ranges::find_if(assets, [&](const auto& entry) { return entry.second.get() == asset; });
  // The extracted entry is destroyed after the map has let go of it, so a destructor that unloads
  // another asset finds the map intact.
  if (found != assets.end()) assets.extract(found);
}

void Resources::UnloadAll() {
  // Empties the map before the assets are destroyed, for the same reason as in Unload.
  std::exchange(TheStore().assets, {});
}

bool Resources::ReadText(std::string_view path, std::string& text) {
  const fs::path file = Locate(path, KindOf(ClassOf<TextAsset>()).fileExtensions);
  if (file.empty()) return false;
  text = ReadFile(file);
  return true;
}

void Resources::RegisterReader(std::type_index type, std::vector<std::string> fileExtensions, Reader reader) {
  TheStore().kinds[type] = {std::move(fileExtensions), reader};
}

void Resources::SetReferenceReader(ReferenceReader reader) {
  TheStore().readReference = reader;
}

}  // namespace engine
