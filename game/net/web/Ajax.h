#pragma once

#include <map>
#include <vector>

#include "game/core/singletons/SceneSingleton.h"
#include "game/net/web/AjaxRequest.h"

// This folder sends requests to the web server, and repeats them if they fail.

// Sends the requests to the game web server: one at a time per address, with up to six attempts each, two seconds
// apart.
//
//   auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::USER_INVENTORY));
//   request->OnComplete.Add(this, &Inventory::OnLoading);
//   Ajax::Ask(request);
//
// A request that was sent raises either OnComplete or OnFail, once.
class Ajax : public SceneSingleton<Ajax> {
 public:
  static constexpr int ERROR_ATTEMPT = 5;  // repetitions after the first attempt
  static constexpr float ERROR_WAIT_SEC = 2.0f;

  using Form = engine::HttpRequest::Form;
  static std::shared_ptr<AjaxRequest> GetRequest(const std::string& url, std::any tag = {},
                                                 std::optional<Form> form = {});
  // Creates a request that waits before each attempt, for the delay that the server has configured.
  static std::shared_ptr<AjaxRequest> GetRequestDelayed(const std::string& url, std::any tag = {});

  // Starts a request that changes something. Returns false if a request for the same address is pending, because a
  // second click must not repeat the change. Then `request` is dropped, and none of its handlers will be called.
  [[nodiscard]] static bool Request(const std::shared_ptr<AjaxRequest>& request);
  // Starts a request that only reads. If a request for the same address is pending, waits for its end and then sends
  // this one, because the pending reply may be out of date.
  static void Ask(const std::shared_ptr<AjaxRequest>& request);

  // Cancels a request immediately, without calling its handlers. Its address can be requested again.
  static void Cancel(AjaxRequest& request);
  // Cancels all requests, and raises their OnFail.
  static void CancelAll();

  // Whether no request is pending or waiting.
  static bool Complete() { return Instance()._requestsList.empty() && Instance()._waiting.empty(); }
  // Raised for every reply, unchanged. For testers' tools.
  static inline engine::Event<const std::string&> OnReply;

  void InitializeSingleton() override;
  // Replaces escape sequences such as "\u0416" by their characters. Throws std::invalid_argument if one is malformed.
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
  List _waiting;  // waiting for a pending request with the same address, oldest first
};
