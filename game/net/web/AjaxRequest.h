#pragma once

#include <any>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/web/Http.h"

class AjaxRequest;

// Called with the reply's body, or with the reason of the failure.
using AjaxEvent = engine::Event<const std::string&, AjaxRequest&>;

// A request to the game web server. Create it with Ajax::GetRequest, add handlers, then start it with Ajax::Ask or
// Ajax::Request.
class AjaxRequest : public engine::Object {
 public:
  explicit AjaxRequest(std::string url, std::any tag = {}, std::optional<engine::HttpRequest::Form> form = {});

  const std::string Url;                             // also identifies the request while it is pending
  std::optional<engine::HttpRequest::Form> wwwForm;  // if set, the request is a POST with this form, otherwise a GET
  std::any Tag;                                      // any data of the caller, for use in its handlers
  float Delay = 0;                                   // seconds before each attempt
  int Attempt = 0;                                   // number of repetitions after the first attempt

  AjaxEvent OnComplete;  // a reply has arrived; the handler must check its contents
  AjaxEvent OnError;     // after every failed attempt
  AjaxEvent OnFail;      // once, after the last attempt has failed

  // Whether the request was cancelled. A restart of the game cancels all requests. The caller need not repeat them,
  // because the game then loads all data again.
  bool IsCancelled() const { return _isCancelled; }
  float Progress() const { return _httpRequest ? _httpRequest->Progress() : 0; }
  // Stops the current attempt, which then counts as failed.
  void Abort();
  std::string ToString() const;

 private:
  friend class Ajax;
  std::unique_ptr<engine::HttpRequest> _httpRequest;
  bool _isCancelled = false;
  // Identical requests that were made while this one was waiting. They get the same reply.
  std::vector<std::shared_ptr<AjaxRequest>> _identicalRequests;
};
