#pragma once

#include <functional>
#include <ranges>
#include <utility>
#include <vector>

// A binary heap. Precedence(a, b) returns whether `a` may be above `b`. Equal elements are not swapped, and of two
// equal children the left one moves up first.
template <class T, class Precedence>
class PriorityQueue {
 public:
  PriorityQueue() = default;
  explicit PriorityQueue(std::vector<T> items) : _heap(std::move(items)) {
    for (int i = Count() / 2 - 1; i >= 0; --i) SiftDown(i);
  }

  int Count() const { return static_cast<int>(_heap.size()); }
  // The default value when the queue is empty.
  T PeekRoot() const { return _heap.empty() ? T() : _heap.front(); }

  void Enqueue(T item) {
    _heap.push_back(std::move(item));
    SiftUp(Count() - 1);
  }
  // The queue must not be empty.
  T DequeueRoot() {
    std::swap(_heap.front(), _heap.back());
    T root = DequeueTail();
    SiftDown(0);
    return root;
  }
  // Removes the last element of the array, which is not necessarily the lowest one.
  T DequeueTail() {
    T tail = std::move(_heap.back());
    _heap.pop_back();
    return tail;
  }
  void Clear() { _heap.clear(); }

 private:
  void SiftUp(int i) {
    while (i > 0) {
      const int parent = (i - 1) / 2;
      if (Precedence()(_heap[parent], _heap[i])) return;
      std::swap(_heap[parent], _heap[i]);
      i = parent;
    }
  }
  void SiftDown(int i) {
    while (true) {
      int pick = i;
      for (const int child : {2 * i + 1, 2 * i + 2}) {
        if (child < Count() && !Precedence()(_heap[pick], _heap[child])) pick = child;
      }
      if (pick == i) return;
      std::swap(_heap[i], _heap[pick]);
      i = pick;
    }
  }

  std::vector<T> _heap;  // in level order: the children of i are 2i + 1 and 2i + 2
};

template <class T>
using MinQueue = PriorityQueue<T, std::less_equal<T>>;
template <class T>
using MaxQueue = PriorityQueue<T, std::greater_equal<T>>;
