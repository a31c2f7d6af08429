/*
 * Serves documents from memory and brings them up to date with the server. LoadLocalCrc fills
 * `_data` with texts and `_crc` with their versions, preferring downloaded copies to shipped ones.
 * Init then requests the version list, OnLoadCrc downloads the documents whose version differs,
 * and OnDocument stores each reply. `_missing` counts the outstanding downloads, and the last one
 * to arrive completes the update. `_run` identifies the current update, so that handlers of an
 * ended one do nothing.
 */
#include "game/profile/data/DocumentCache.h"

#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "game/core/utils/CustomJsonUtils.h"
#include "game/net/protocol/Versions.h"
#include "game/net/web/Ajax.h"
#include "game/records/Response.h"

using namespace engine;

namespace {
// Limits for one update. A normal server has about fifty documents with a few hundred KB in total.
constexpr size_t kMaxDocuments = 256, kMaxBytes = 16 << 20;
// The version of a document whose text cannot be read. It differs from any version on the server.
constexpr int kUnreadable = -1;
}  // namespace

// --- local documents

const std::string& DocumentCache::GetData(int type) {
  // Returned by reference for a missing document, so it must outlive the call. References into
  // `_data` are valid only until the document is cleared or the local data is reloaded.
  static const std::string kNone;
  if (!_isLocalLoaded) LoadLocalCrc();
  const auto found = _data.find(type);
  return found == _data.end() ? kNone : found->second;
}

bool DocumentCache::ClearData(int type) {
  Log::Info("[{0}] ClearData(CRCType type={1}", _setup.name, NameOf(type));
  if (!_isLocalLoaded) LoadLocalCrc();
  if (_data.erase(type) == 0) {
    Log::Error("[{0}] ClearData(CRCType type={1} ERROR _crc not exist", _setup.name, NameOf(type));
    return false;
  }
  // Keeps the entry instead of erasing it. LoadLocalCrc then skips the shipped copy too, and the
  // next update sees a different version and downloads the document.
  _crc[type] = kUnreadable;
  SaveVersions();
  DeleteFetched(type);
  Log::Info("[{0}] Clear local data {1}", _setup.name, NameOf(type));
  return true;
}

// Without a list, removes all downloaded copies. With one, removes only documents that are not on
// it and are either downloaded or unreadable; readable shipped copies stay.
void DocumentCache::ClearFetched(const std::map<int, int>* listed) {
  // A copy, because the loop erases from `_crc`.
  const std::map<int, int> held = _crc;
  for (const auto& [type, version] : held) {
    if (listed && listed->contains(type)) continue;
    if (!Preferences::Has(KeyOf(type)) && !(listed && version == kUnreadable)) continue;
    _crc.erase(type);
    DeleteFetched(type);
  }
  if (_crc.size() == held.size()) return;
  // Must come before LoadLocalCrc, which reads the versions back from the preferences and would
  // restore the erased entries.
  SaveVersions();
  LoadLocalCrc();  // makes the shipped copies available again
}

void DocumentCache::DeleteFetched(int type) const {
  Preferences::Delete(KeyOf(type));
  Preferences::Delete(ChecksumKeyOf(type));
}

void DocumentCache::LoadLocalCrc() {
  // Set before the work, so that a GetData call from OnLocalLoaded does not load again.
  _isLocalLoaded = true;
  _data.clear();
  const auto read = [&](const std::string& text) {
    std::map<int, int> versions;
    try {
      CustomJsonUtils::FromJson(versions, text);
    } catch (const JsonError& error) {
      Log::Error("[{0}] LoadLocalCrc Cannot read or load. {1}", _setup.name, error.what());
    }
    return versions;
  };
  _crc = read(Preferences::GetString(_setup.key, "{}"));
  // Adds the shipped documents that have no downloaded copy.
  _crc.merge(read(ReadShipped(_setup.key)));
  for (auto& [type, version] : _crc) {
    if (!IsDocument(type) || version == kUnreadable) continue;
    std::string text = ReadLocal(KeyOf(type));
    const int textVersion = VersionOfDocument(text);
    // SaveVersions also saves the versions of shipped documents, and an app update can replace
    // those files. The number is therefore taken from the text itself.
    if (!Preferences::Has(KeyOf(type))) version = textVersion;
    // A downloaded text must still give the number that OnDocument stored with it. Without a
    // stored number, the default makes the comparison pass.
    if (text.empty() || Preferences::GetInt(ChecksumKeyOf(type), textVersion) != textVersion) {
      Log::Info("[{0}] Have local bad data : {1}", _setup.name, NameOf(type));
    } else {
      _data[type] = std::move(text);
    }
  }
  for (auto& [type, version] : _crc) {
    // Makes the version differ from the server's, so that the document is downloaded again.
    if (IsDocument(type) && !_data.contains(type)) version = kUnreadable;
  }
  OnLocalLoaded();
}

std::string DocumentCache::ReadLocal(const std::string& key) const {
  return Preferences::Has(key) ? Preferences::GetString(key) : ReadShipped(key);
}

std::string DocumentCache::ReadShipped(const std::string& key) const {
  std::string text;
  if (!Resources::ReadText(_setup.folder + key, text)) Log::Error("File: {0}{1} not exists", _setup.folder, key);
  return text;
}

// With the key "CRC", type 5 is stored under "CRCD5" and its checksum under "CRCS5". The version
// list uses the plain key.
std::string DocumentCache::KeyOf(int type) const {
  return Format("{0}D{1}", _setup.key, type);
}

std::string DocumentCache::ChecksumKeyOf(int type) const {
  return Format("{0}S{1}", _setup.key, type);
}

void DocumentCache::SaveVersions() const {
  Preferences::SetString(_setup.key, ToJson(_crc));
}

// --- updates

void DocumentCache::Init(OnComplete onComplete, OnError onError) {
  Log::Info("{0} Init", _setup.name);
  // Ends the previous update before its callbacks are replaced; they are dropped without being
  // called. It also changes `_run`, which the handler below captures.
  EndRun();
  _onComplete = std::move(onComplete);
  _onError = std::move(onError);
  LoadLocalCrc();

  const auto request = Ajax::GetRequest(WebUrls::GetUrl(_setup.versionsUrl));
  request->OnComplete.Add(this, [this, run = _run](const std::string& reply, AjaxRequest&) {
    if (run == _run) OnLoadCrc(reply);
  });
  Send(request);
}

void DocumentCache::OnLoadCrc(const std::string& reply) {
  JSON_DATA_CRC list;
  try {
    list = FromJson<JSON_DATA_CRC>(reply);
  } catch (const JsonError& error) {
    return ThrowError(Format("OnLoadCrc {0}", error.what()));
  }
  if (!list.result) return;

  // A map, because the server may list a document twice. Ajax sends only one request per address, so the document must
  // be counted only once.
  std::map<int, int> listed;
  // If the subclass returns false, `listed` stays empty, so nothing is removed or downloaded and
  // the update completes at once.
  if (OnVersionsListed(list.crc)) {
    for (const CRC_ITEM& item : list.crc) listed[item.t] = item.v;
    if (listed.size() > kMaxDocuments) return ThrowError(Format("OnLoadCrc {0} documents", listed.size()));
    ClearFetched(&listed);
  }
  for (const auto& [type, version] : listed) {
    const auto held = _crc.find(type);
    // If version 12 is held and 13 is listed, the document is downloaded. An older number on the
    // server also counts as different.
    if (!IsDocument(type) || (held != _crc.end() && held->second == version)) continue;
    Log::Info("{0} => {1} {2} need download", NameOf(type), version, held == _crc.end() ? 0 : held->second);
    Download(type);
  }
  // With no downloads there is no OnDocument call to complete the update.
  if (_missing == 0) OnCompleteAll();
}

void DocumentCache::Download(int type) {
  const auto request = Ajax::GetRequest(Format("{0}{1}/", WebUrls::GetUrl(_setup.documentUrl), type));
  request->OnComplete.Add(this, [this, type, run = _run](const std::string& reply, AjaxRequest&) {
    if (run == _run) OnDocument(type, reply);
  });
  request->OnFail.Add(this, [this, run = _run](const std::string&, AjaxRequest& failed) {
    // One failed download ends the whole update.
    if (run == _run) ThrowError("Cannot get data from " + Log::Masked(failed.Url));
  });
  // Counted before sending, so that a reply cannot arrive uncounted.
  ++_missing;
  Send(request);
}

void DocumentCache::OnDocument(int type, const std::string& reply) {
  JSON_DATA_ITEM document;
  try {
    document = FromJson<JSON_DATA_ITEM>(reply);
  } catch (const JsonError& error) {
    return ThrowError(Format("DataRequest_OnComplete Tag:{0} msg:{1}", NameOf(type), error.what()));
  }
  // The server has refused the request, so the reply is not a document. Keep the old document.
  if (!document.result) {
    return ThrowError(Format("DataRequest_OnComplete Tag:{0} msg:{1}", NameOf(type), document.GetErrorInfo()));
  }

  _fetchedBytes += reply.size();
  // The limit of 16 MB applies to the sum of all replies in this update. Documents that arrived
  // earlier stay in the cache.
  if (_fetchedBytes > kMaxBytes) return ThrowError(Format("DataRequest_OnComplete Tag:{0} msg:too much", NameOf(type)));

  // All preferences are written to disk in one step, so the text and its version always match.
  _crc[type] = document.crc;
  _data[type] = reply;
  SaveVersions();
  Preferences::SetString(KeyOf(type), reply);
  Preferences::SetInt(ChecksumKeyOf(type), VersionOfDocument(reply));
  if (--_missing == 0) OnCompleteAll();
}

void DocumentCache::Send(const std::shared_ptr<AjaxRequest>& request) {
  _requests.push_back(request);
  Ajax::Ask(request);
}

// Cancels pending requests, so that the next update can request the same addresses.
void DocumentCache::EndRun() {
  // Handlers hold the old number, so a reply that still arrives is ignored.
  ++_run;
  _missing = 0;
  _fetchedBytes = 0;
  for (const auto& request : std::exchange(_requests, {})) Ajax::Cancel(*request);
}

void DocumentCache::ThrowError(const std::string& message) {
  EndRun();
  // The callback is taken out before the call, so it runs only once and may itself call Init.
  std::exchange(_onError, {})(message);
}

void DocumentCache::OnCompleteAll() {
  EndRun();
  // Runs before the versions are saved, so that changes it makes to `_crc` are saved too.
  OnAllArrived();
  SaveVersions();
  Preferences::Save();
  Log::Info("[{0}] OnComplete AllData ready", _setup.name);
  std::exchange(_onComplete, {})();
}
