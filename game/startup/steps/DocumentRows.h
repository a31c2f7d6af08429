#pragma once

#include <span>
#include <string>

#include "engine/json/Json.h"
#include "game/profile/data/DataManager.h"

// The tables behind Documents.h. They stand in several files, because each record that is read costs a compiler's time.
namespace documents {

struct Row {
  CRCType document;
  void (*take)(const std::string& text);
};
void HandOut(std::span<const Row> rows);

template <class Record>
void Call(void (*take)(const Record&), const std::string& text) {
  take(engine::FromJson<Record>(text));
}
template <class Manager, class Record>
void Call(void (Manager::*take)(const Record&), const std::string& text) {
  (Manager::Instance().*take)(engine::FromJson<Record>(text));
}
// A text is read into the record that its taker wants: a function, or a method of a manager with an Instance.
template <auto kTaker>
void To(const std::string& text) {
  Call(kTaker, text);
}

}  // namespace documents
