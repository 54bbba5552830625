// A std::vector with bounds checks: an index out of range throws an Error.
#pragma once

#include <algorithm>
#include <vector>

#include "platform/basics/Error.h"

namespace platform {

// The checks hide the vector's own functions by name, so access through a std::vector reference or
// an iterator is not checked.
template <class T>
class List : public std::vector<T> {
  using Vector = std::vector<T>;

 public:
  using Vector::Vector;
  List() = default;
  List(Vector items) : Vector(std::move(items)) {}

  // The signed index keeps -1 as -1, so checked() refuses it; decltype(auto) passes on whatever
  // the vector returns, which for bool is not a plain reference.
  decltype(auto) operator[](long long i) { return Vector::operator[](checked(i)); }
  decltype(auto) operator[](long long i) const { return Vector::operator[](checked(i)); }
  decltype(auto) front() { return (*this)[0]; }
  decltype(auto) front() const { return (*this)[0]; }
  // On an empty list this asks for item -1, which throws.
  decltype(auto) back() { return (*this)[count() - 1]; }
  decltype(auto) back() const { return (*this)[count() - 1]; }

  int count() const { return static_cast<int>(this->size()); }
  bool contains(const T& item) const { return indexOf(item) >= 0; }
  // Returns -1 if the item is not in the list.
  int indexOf(const T& item) const {
    auto at = std::find(this->begin(), this->end(), item);
    return at == this->end() ? -1 : static_cast<int>(at - this->begin());
  }
  void add(T item) { this->push_back(std::move(item)); }
  // Removes the first equal item. Returns false if there is none.
  bool remove(const T& item) {
    auto at = std::find(this->begin(), this->end(), item);
    if (at == this->end()) return false;
    this->erase(at);
    return true;
  }
  void removeAt(long long i) { this->erase(this->begin() + static_cast<long>(checked(i))); }
  void insertAt(long long i, T item) {
    // An index equal to count() is allowed and appends: with 3 items, 3 is accepted and 4 throws.
    if (i != count()) checked(i);
    this->insert(this->begin() + static_cast<long>(i), std::move(item));
  }
  // An empty list throws in front(), before anything is erased.
  T takeFirst() {
    T item = std::move(front());
    this->erase(this->begin());
    return item;
  }
  // `others` must not be this list, since insert() may not read from the vector it fills.
  void addAll(const Vector& others) { this->insert(this->end(), others.begin(), others.end()); }

 private:
  std::size_t checked(long long i) const {
    if (i < 0 || i >= static_cast<long long>(this->size())) [[unlikely]]
      failIndex(i, this->size());
    return static_cast<std::size_t>(i);
  }
};

}  // namespace platform
