#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/net/web/Ajax.h"

// Requests a record from the web server. Calls `done` once, with null if there was no reply or if it could not be
// parsed. Use SignedChange for requests that change something: this function does not drop duplicates, so a double
// click would repeat the change.
template <class Record>
void AskWebServer(const std::shared_ptr<AjaxRequest>& request, engine::Callback<const Record*> done) {
  request->OnComplete.Add(request.get(), [done](const std::string& text, AjaxRequest& self) {
    std::optional<Record> record;
    try {
      record = engine::FromJson<std::optional<Record>>(text);
    } catch (const engine::JsonError& error) {
      engine::Log::Error("[Ajax] The reply of {0} cannot be read: {1}", self.Url, error.what());
    }
    done(record ? &*record : nullptr);
  });
  request->OnFail.Add(request.get(), [done](const std::string&, AjaxRequest&) { done(nullptr); });
  Ajax::Ask(request);
}
