// The fixed lists of tags and numbers that drops, shops, events and screens draw from: data/pools.tsv.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// One such list, known by its name in the file; filled at the first use and never changed. Works like a vector:
// `for (const std::string& tag : pool)`, `rng().pick(pool)`. An entry that stands several times is drawn more often.
template <class T>
class Pool {
 public:
  using value_type = T;
  explicit Pool(std::string_view name);

  const std::vector<T>& all() const;
  operator const std::vector<T>&() const { return all(); }
  auto begin() const { return all().begin(); }
  auto end() const { return all().end(); }
  size_t size() const { return all().size(); }
  bool empty() const { return all().empty(); }
  const T& operator[](size_t index) const { return all()[index]; }

 private:
  std::string_view name_;
  mutable const std::vector<T>* list_ = nullptr;
};

extern template class Pool<std::string>;
extern template class Pool<int>;
using TagPool = Pool<std::string>;
using NumberPool = Pool<int>;

// Reads data/pools.tsv now; throws a DataError at the first fault, and when a list that the game uses is not there.
void loadPools();
