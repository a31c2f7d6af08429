#pragma once

#include <any>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/render/Renderer.h"
#include "engine/web/Http.h"

class AjaxRequest;

// Called with the reply's body, or with the reason of a failure.
using AjaxEvent = engine::Event<const std::string&, AjaxRequest&>;

// One request to the game web server. The caller makes it with Ajax::GetRequest, adds its handlers, and starts it with
// Ajax::Request.
class AjaxRequest : public engine::Object {
 public:
  enum class DataType { Text = 1, Image = 2, Binary = 3 };

  explicit AjaxRequest(std::string url, std::any tag = {}, std::optional<engine::HttpRequest::Form> form = {});

  const std::string Url;  // also what the request is known by while it is in flight
  std::string ContentType;
  std::optional<engine::HttpRequest::Form> wwwForm;  // present: a form POST, absent: a GET
  DataType type = DataType::Text;
  std::any Tag;     // the caller's own, for its handlers
  float Delay = 0;  // seconds before each send
  int Attempt = 0;  // repeats so far

  AjaxEvent OnComplete;  // the reply: the caller judges what it says
  AjaxEvent OnError;     // after every failed attempt
  AjaxEvent OnFail;      // once, when no more attempts follow

  float Progress() const { return _www ? _www->Progress() : 0; }
  // The decoded picture of a DataType::Image request, during OnComplete.
  engine::Texture* Image() const { return _image.get(); }
  // Ends the current transfer as a failed attempt.
  void Abort();
  std::string ToString() const;

 private:
  friend class Ajax;
  std::unique_ptr<engine::HttpRequest> _www;
  std::unique_ptr<engine::Texture> _image;
};
