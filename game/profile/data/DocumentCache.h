#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/net/protocol/WebUrls.h"

class AjaxRequest;
struct CRC_ITEM;

// Numbered documents of the web server, cached on the device. The game is shipped with a copy of each document, and
// uses this copy until the server lists another version. The cache itself reads only two fields of a document: its
// result and its version.
class DocumentCache : public engine::Object {
 public:
  struct Setup {
    std::string name;    // used in the log
    std::string key;     // preferences key of the version list; document 27 has this key + "D27"
    std::string folder;  // folder of the shipped copies; their files are named like the preferences keys
    UrlType versionsUrl;
    UrlType documentUrl;
  };
  using OnComplete = engine::Callback<>;
  using OnError = engine::Callback<const std::string&>;

  explicit DocumentCache(Setup setup) : _setup(std::move(setup)) {}

  // Starts an update, and cancels an earlier one that is still running. Requests the server's list of versions, and
  // downloads every document whose version differs. Then calls `onComplete` or `onError`, once. Calls neither if the
  // server refuses to send the list.
  void Init(OnComplete onComplete, OnError onError);

  // The full text of a document, or an empty string if there is none.
  const std::string& GetData(int type);
  // Deletes a document that cannot be parsed, so that the next update downloads it again. Returns false if there is
  // none.
  bool ClearData(int type);
  // Deletes the downloaded documents that are not in `listed`, or all of them if it is null. The shipped copies are
  // used instead.
  void ClearFetched(const std::map<int, int>* listed = nullptr);

 protected:
  // --- For subclasses with special rules
  virtual std::string NameOf(int type) const { return std::to_string(type); }
  // Returns false for an entry of the version list that has no document.
  virtual bool IsDocument(int /*type*/) const { return true; }
  // Called after the local copies have been loaded.
  virtual void OnLocalLoaded() {}
  // Called with the server's version list. If it returns false, the update ends without comparing or downloading
  // documents.
  virtual bool OnVersionsListed(const std::vector<CRC_ITEM>& /*versions*/) { return true; }
  // Called when all new documents have been downloaded. May change `_crc`, because the versions are stored afterwards.
  virtual void OnAllArrived() {}

  std::map<int, int> _crc;           // versions of the local documents
  std::map<int, std::string> _data;  // the server's replies, unchanged, by document number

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
  int _run = 0;  // number of the current update; replies to earlier updates are ignored
  std::vector<std::shared_ptr<AjaxRequest>> _requests;
  int _missing = 0;  // number of documents still to be downloaded
  size_t _fetchedBytes = 0;
  OnComplete _onComplete;
  OnError _onError;
};
