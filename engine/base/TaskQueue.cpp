#include "engine/base/TaskQueue.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Log.h"

namespace engine {

namespace {

class Workers {
 public:
  ~Workers() { Stop(); }

  void Run(Callback<> work) {
    const std::lock_guard lock(_mutex);
    if (_threads.empty()) {
      _isStopping = false;
      const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
      for (unsigned i = 0; i < count; ++i) _threads.emplace_back([this] { Work(); });
    }
    _waiting.push_back(std::move(work));
    _wake.notify_one();
  }

  void Stop() {
    {
      const std::lock_guard lock(_mutex);
      _isStopping = true;
      _waiting.clear();
      _wake.notify_all();
    }
    for (std::thread& thread : _threads) thread.join();
    _threads.clear();
  }

 private:
  void Work() {
    std::unique_lock lock(_mutex);
    while (true) {
      _wake.wait(lock, [this] { return _isStopping || !_waiting.empty(); });
      if (_isStopping) return;
      const Callback<> work = std::move(_waiting.front());
      _waiting.pop_front();
      lock.unlock();
      work();
      lock.lock();
    }
  }

  std::mutex _mutex;
  std::condition_variable _wake;
  std::deque<Callback<>> _waiting;
  std::vector<std::thread> _threads;
  bool _isStopping = false;
};

std::mutex postedMutex;
std::vector<Callback<>> posted;
const std::thread::id mainThread = std::this_thread::get_id();
std::atomic<int> inBackground = 0;  // number of tasks, including those whose `done` has not been called
Workers workers;

}  // namespace

constinit Event<> TaskQueue::OnShutdown;

void TaskQueue::Post(Callback<> task) {
  const std::lock_guard lock(postedMutex);
  posted.push_back(std::move(task));
}

void TaskQueue::RunPosted() {
  std::vector<Callback<>> tasks;
  {
    const std::lock_guard lock(postedMutex);
    tasks.swap(posted);
  }
  for (const auto& task : tasks) Log::Guard("TaskQueue", task);
}

void TaskQueue::Start(Callback<> work, Callback<> done) {
  ++inBackground;
  workers.Run({kNoOwner, [work = std::move(work), done = std::move(done)]() mutable {
                 Log::Guard("TaskQueue", work);
                 work = nullptr;
                 Post({kNoOwner, [done = std::move(done)] {
                         --inBackground;
                         done();
                       }});
               }});
}

bool TaskQueue::IsBusy() {
  return inBackground > 0;
}

bool TaskQueue::IsMainThread() {
  return std::this_thread::get_id() == mainThread;
}

void TaskQueue::Shutdown() {
  OnShutdown();
  workers.Stop();
  std::vector<Callback<>> dropped;  // destroyed after the mutex is released, because destructors may call Post
  const std::lock_guard lock(postedMutex);
  dropped.swap(posted);
  inBackground = 0;
}

}  // namespace engine
