#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/net/protocol/WebUrls.h"

class AjaxRequest;
struct CRC_ITEM;

// Numbered documents of the web server, kept on the device by version. The game comes with a copy of each, which
// serves until the server has another. The cache reads nothing of a document but its result and its version.
class DocumentCache : public engine::Object {
 public:
  struct Setup {
    std::string name;    // in the log
    std::string key;     // of the preference with the versions; with "D" and a number, that of a document
    std::string folder;  // of the copies, whose files are named as the preferences are
    UrlType versionsUrl;
    UrlType documentUrl;
  };
  using OnComplete = engine::Callback<>;
  using OnError = engine::Callback<const std::string&>;

  explicit DocumentCache(Setup setup) : _setup(std::move(setup)) {}

  // Starts a run, in place of one that is under way: asks for the versions and fetches every document whose version
  // differs. One of the two is called, once; neither when the server does not tell its versions.
  void Init(OnComplete onComplete, OnError onError);

  // A document's whole text; empty when none is held.
  const std::string& GetData(int type);
  // Forgets a document that cannot be read, so that the next run fetches it. False when none is held.
  bool ClearData(int type);
  // Drops all that came from a server, but for what it lists now. What the game came with serves in their place.
  void ClearFetched(const std::map<int, int>* listed = nullptr);

 protected:
  // --- For a cache with rules of its own
  virtual std::string NameOf(int type) const { return std::to_string(type); }
  // An entry that is none has a version, and no text.
  virtual bool IsDocument(int /*type*/) const { return true; }
  // The device's copies are read.
  virtual void OnLocalLoaded() {}
  // Whether the documents of the server's list are to be compared and fetched.
  virtual bool OnVersionsListed(const std::vector<CRC_ITEM>& /*versions*/) { return true; }
  // Nothing is missing any more; what this writes into the versions is stored.
  virtual void OnAllArrived() {}

  std::map<int, int> _crc;           // the versions of what is held
  std::map<int, std::string> _data;  // the replies, as they came

 private:
  void LoadLocalCrc();
  std::string ReadLocal(const std::string& key) const;
  std::string ReadShipped(const std::string& key) const;
  void DeleteFetched(int type) const;
  std::string KeyOf(int type) const;
  std::string SumKeyOf(int type) const;  // by which a text that has changed on the device is noticed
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

  // --- The run
  int _run = 0;  // a reply to any other is late
  std::vector<std::shared_ptr<AjaxRequest>> _requests;
  int _missing = 0;  // documents
  size_t _fetchedBytes = 0;
  OnComplete _onComplete;
  OnError _onError;
};
