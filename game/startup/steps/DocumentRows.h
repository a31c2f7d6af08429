#pragma once

#include <span>
#include <string>

#include "engine/json/Json.h"
#include "game/profile/data/DataManager.h"

// Tables for Documents.h. Each row has a static document and the function that reads it. The tables are split into
// several files, because each type of record takes time to compile.
namespace documents {

struct Row {
  CRCType document;
  void (*take)(const std::string& text);
};
void ReadCached(std::span<const Row> rows);

template <class Record>
void Call(void (*take)(const Record&), const std::string& text) {
  take(engine::FromJson<Record>(text));
}
template <class Manager, class Record>
void Call(void (Manager::*take)(const Record&), const std::string& text) {
  (Manager::Instance().*take)(engine::FromJson<Record>(text));
}
// Parses the text and passes the record to `kTaker`, which is a function, or a method of a manager with an Instance().
template <auto kTaker>
void To(const std::string& text) {
  Call(kTaker, text);
}

}  // namespace documents
