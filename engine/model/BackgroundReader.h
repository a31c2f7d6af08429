#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/TaskQueue.h"
#include "engine/model/ScriptReader.h"

namespace engine {

// Reads scripts of one kind on worker threads. Requests for a script that is already being read share its result.
template <class Key, class Reader, class Result>
class BackgroundReader {
 public:
  // Calls `read` with a new reader on a worker thread, then `keep` with the result and its source files on the main
  // thread, and then `done`. For a faulty script, `keep` is not called; the error is logged when the script is loaded
  // on the main thread.
  template <class Read, class Keep>
  void Start(const Key& key, Read read, Keep keep, Callback<> done) {
    std::shared_ptr<Work> work = _pending[key].lock();
    if (work) return work->callbacks.push_back(std::move(done));
    _pending[key] = work = std::make_shared<Work>();
    work->callbacks.push_back(std::move(done));
    const auto finish = [this, work, key, keep] {
      _pending.erase(key);
      if (work->result) keep(std::move(*work->result), ScriptReader::Load(work->sources));
      for (const Callback<>& callback : work->callbacks) callback();
    };
    TaskQueue::RunInBackground(
        [work, read] {
          Reader reader;
          try {
            work->result = read(reader);
            work->sources = reader.SourcePaths();
          } catch (const ScriptError&) {
          }
        },
        {kNoOwner, finish});
  }

 private:
  struct Work {
    std::optional<Result> result;
    std::vector<std::string> sources;
    std::vector<Callback<>> callbacks;
  };
  std::map<Key, std::weak_ptr<Work>> _pending;
};

}  // namespace engine
