#pragma once

#include <map>
#include <vector>

#include "game/core/singletons/SceneSingleton.h"
#include "game/net/web/AjaxRequest.h"

// This folder sends requests to the web server, and tries them again when they fail.

// Runs the requests to the game web server: one at a time for each address, and each up to six times, two seconds
// apart.
//
//   auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::USER_INVENTORY));
//   request->OnComplete.Add(this, &Inventory::OnLoading);
//   Ajax::Ask(request);
//
// Whoever is sent hears one end: OnComplete or OnFail.
class Ajax : public SceneSingleton<Ajax> {
 public:
  static constexpr int ERROR_ATTEMPT = 5;  // repeats after the first send
  static constexpr float ERROR_WAIT_SEC = 2.0f;

  using Form = engine::HttpRequest::Form;
  static std::shared_ptr<AjaxRequest> GetRequest(const std::string& url, std::any tag = {},
                                                 std::optional<Form> form = {});
  // The request waits before each send for the delay that the server asks for.
  static std::shared_ptr<AjaxRequest> GetRequestDelayed(const std::string& url, std::any tag = {});

  // For what changes something, which a second click must not do twice. False for an address that is in flight already:
  // the request is dropped, and none of its handlers will run.
  [[nodiscard]] static bool Request(const std::shared_ptr<AjaxRequest>& request);
  // For what only asks. While its address is in flight it waits for its turn: by then the answer may be another.
  static void Ask(const std::shared_ptr<AjaxRequest>& request);

  // Gives it up at once, without a word to its handlers. Its address may be asked for again.
  static void Cancel(AjaxRequest& request);
  // The same for all, but each hears that it has failed.
  static void CancelAll();

  // Nothing is in flight, and nothing waits for its turn.
  static bool Complete() { return Instance()._requestsList.empty() && Instance()._waiting.empty(); }
  // Every reply as it has come, for testers' tools.
  static inline engine::Event<const std::string&> OnReply;

  void InitializeSingleton() override;
  // Replaces "\u0416" and its like by their characters; std::invalid_argument for a malformed one.
  static std::string DecodeUtf(std::string_view text);
  static void Debugging();

 private:
  using List = std::vector<std::shared_ptr<AjaxRequest>>;

  engine::Routine ILoad(std::shared_ptr<AjaxRequest> request);
  engine::Routine AgainRequest(std::shared_ptr<AjaxRequest> request);
  void SendNext(const std::string& url);
  static void End(AjaxRequest& request, AjaxEvent AjaxRequest::*end, const std::string& text);
  void Deliver(const std::shared_ptr<AjaxRequest>& request);
  void HandleRequestOnError(const std::string& reason, const std::shared_ptr<AjaxRequest>& request);

  std::map<std::string, std::shared_ptr<AjaxRequest>> _requestsList;  // by address
  List _waiting;                                                      // for their addresses, the first one first
};
