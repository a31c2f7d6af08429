/*
 * Holds the data of one web request, and can stop its transfer or describe it for the log.
 */
#include "game/net/web/AjaxRequest.h"

#include "engine/base/Log.h"

AjaxRequest::AjaxRequest(std::string url, std::any tag, std::optional<engine::HttpRequest::Form> form)
    : Url(std::move(url)), wwwForm(std::move(form)), Tag(std::move(tag)) {}

void AjaxRequest::Abort() {
  // No transfer exists before the first attempt, during a delay or between attempts.
  if (_httpRequest) _httpRequest->Abort();
}

std::string AjaxRequest::ToString() const {
  return engine::Log::Masked(engine::Format("url:{0}\ntag:{1}", Url, Tag.has_value() ? Tag.type().name() : ""));
}
