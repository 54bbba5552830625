// A binary heap. T is compared by its operation CompareTo(other), which returns a negative number, 0 or a positive one;
// pointers and references are followed. Equal elements don't leave in the order in which they came.
#pragma once

#include "platform/basics/Error.h"
#include "platform/basics/List.h"

namespace Zelvoran2::Collections {

template <class T>
class PriorityQueue {
 public:
  explicit PriorityQueue(bool isdesc = false) : IsDescending(isdesc) {}
  explicit PriorityQueue(int capacity, bool isdesc = false) : IsDescending(isdesc) {
    list.reserve(static_cast<std::size_t>(capacity));
  }
  explicit PriorityQueue(const platform::List<T>& collection, bool isdesc = false) : IsDescending(isdesc) {
    for (const T& item : collection) Enqueue(item);
  }

  int Count() const { return list.count(); }

  void Enqueue(T x) {
    int hole = Count();
    list.add(x);
    for (int parent; hole > 0 && compare(list[parent = (hole - 1) / 2], x) > 0; hole = parent)
      list[hole] = list[parent];
    list[hole] = std::move(x);
  }

  // Both throw if the queue is empty.
  T Dequeue() {
    T first = Peek();
    T last = std::move(list.back());
    list.pop_back();
    int hole = 0;
    for (int child; (child = 2 * hole + 1) < Count(); hole = child) {
      if (child + 1 < Count() && compare(list[child + 1], list[child]) < 0) ++child;
      if (compare(list[child], last) >= 0) break;
      list[hole] = list[child];
    }
    if (Count() > 0) list[hole] = std::move(last);
    return first;
  }
  const T& Peek() const {
    if (list.empty()) throw platform::Error("Queue is empty.");
    return list[0];
  }

  void Clear() { list.clear(); }

  // In the order of the heap's array: only the first element is sure to be the first.
  auto begin() const { return list.begin(); }
  auto end() const { return list.end(); }

 private:
  int compare(const T& a, const T& b) const {
    const int order = [&] {
      if constexpr (requires { a->CompareTo(b); })
        return a->CompareTo(b);
      else
        return a.CompareTo(b);
    }();
    return IsDescending ? -order : order;
  }

  platform::List<T> list;
  bool IsDescending;
};

}  // namespace Zelvoran2::Collections
