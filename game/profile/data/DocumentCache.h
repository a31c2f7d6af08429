#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/net/protocol/WebUrls.h"

class AjaxRequest;
struct CRC_ITEM;

// Numbered documents of the web server, cached on the device by version. The game is shipped with a copy of each, which
// is used until the server has another version. The cache reads only the result and the version of a document.
class DocumentCache : public engine::Object {
 public:
  struct Setup {
    std::string name;    // used in the log
    std::string key;     // preference key of the list of versions; documents have keys like key + "D27"
    std::string folder;  // folder of the shipped copies, whose files are named like the preferences
    UrlType versionsUrl;
    UrlType documentUrl;
  };
  using OnComplete = engine::Callback<>;
  using OnError = engine::Callback<const std::string&>;

  explicit DocumentCache(Setup setup) : _setup(std::move(setup)) {}

  // Starts an update, which replaces a running one: requests the versions, and downloads every document with a new
  // version. Then calls one of the callbacks, once. Calls neither if the server refuses to list its versions.
  void Init(OnComplete onComplete, OnError onError);

  // The full text of a document, or an empty string if there is none.
  const std::string& GetData(int type);
  // Deletes a document that cannot be parsed, so that the next update downloads it again. Returns false if there is
  // none.
  bool ClearData(int type);
  // Deletes all downloaded documents except those in `listed`. The shipped copies are used instead.
  void ClearFetched(const std::map<int, int>* listed = nullptr);

 protected:
  // --- For subclasses with special rules
  virtual std::string NameOf(int type) const { return std::to_string(type); }
  // Returns false for entries that have only a version and no text.
  virtual bool IsDocument(int /*type*/) const { return true; }
  // Called after the local copies have been loaded.
  virtual void OnLocalLoaded() {}
  // Called with the server's list of versions. If it returns false, no document is compared or downloaded.
  virtual bool OnVersionsListed(const std::vector<CRC_ITEM>& /*versions*/) { return true; }
  // Called when all new documents have been downloaded. Changes that it makes to the versions are stored.
  virtual void OnAllArrived() {}

  std::map<int, int> _crc;           // versions of the local documents
  std::map<int, std::string> _data;  // unchanged replies, by document number

 private:
  void LoadLocalCrc();
  std::string ReadLocal(const std::string& key) const;
  std::string ReadShipped(const std::string& key) const;
  void DeleteFetched(int type) const;
  std::string KeyOf(int type) const;
  std::string ChecksumKeyOf(int type) const;  // key of the checksum that detects texts damaged on the device
  void SaveVersions() const;

  void OnLoadCrc(const std::string& reply);
  void Download(int type);
  void OnDocument(int type, const std::string& reply);
  void Send(const std::shared_ptr<AjaxRequest>& request);
  void EndRun();
  void ThrowError(const std::string& message);
  void OnCompleteAll();

  Setup _setup;
  bool _isLocalLoaded = false;

  // --- The current update
  int _run = 0;  // number of this update; replies to earlier ones are ignored
  std::vector<std::shared_ptr<AjaxRequest>> _requests;
  int _missing = 0;  // number of documents still to be downloaded
  size_t _fetchedBytes = 0;
  OnComplete _onComplete;
  OnError _onError;
};
