#pragma once

#include <any>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/web/Http.h"

class AjaxRequest;

// Called with the reply's body, or with the reason of a failure.
using AjaxEvent = engine::Event<const std::string&, AjaxRequest&>;

// One request to the game web server. The caller makes it with Ajax::GetRequest, adds its handlers, and starts it with
// Ajax::Ask or Ajax::Request.
class AjaxRequest : public engine::Object {
 public:
  explicit AjaxRequest(std::string url, std::any tag = {}, std::optional<engine::HttpRequest::Form> form = {});

  const std::string Url;                             // also what the request is known by while it is in flight
  std::optional<engine::HttpRequest::Form> wwwForm;  // present: a form POST, absent: a GET
  std::any Tag;                                      // the caller's own, for its handlers
  float Delay = 0;                                   // seconds before each send
  int Attempt = 0;                                   // repeats so far

  AjaxEvent OnComplete;  // the reply: the caller judges what it says
  AjaxEvent OnError;     // after every failed attempt
  AjaxEvent OnFail;      // once, when no more attempts follow

  // Somebody gave it up, as a restart does with all: the one who asked need not ask again.
  bool IsCancelled() const { return _isCancelled; }
  float Progress() const { return _www ? _www->Progress() : 0; }
  // Ends the current transfer as a failed attempt.
  void Abort();
  std::string ToString() const;

 private:
  friend class Ajax;
  std::unique_ptr<engine::HttpRequest> _www;
  bool _isCancelled = false;
  // Who has asked the same while this one waited for its turn: they hear its answer.
  std::vector<std::shared_ptr<AjaxRequest>> _twins;
};
