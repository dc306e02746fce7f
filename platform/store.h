// The save as the game sees it: one flat map from keys to whole numbers, fractions and texts.
//
// A key that was never written reads as 0, 0.0 or "", and so does a key of another kind. Every write counts at once.
// The map lives in memory; SaveFile writes what changed at the end of each frame.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <variant>
#include <vector>

class Store {
 public:
  using Value = std::variant<int32_t, float, std::string>;

  Store() = default;
  Store(const Store&) = delete;
  Store& operator=(const Store&) = delete;

  int getInt(std::string_view key, int missing = 0) const;
  float getFloat(std::string_view key) const;
  const std::string& getString(std::string_view key) const;
  // The default counts only when the key is absent: a stored "" stays "".
  std::string getString(std::string_view key, std::string_view missing) const;

  void setInt(std::string_view key, int value);
  void setFloat(std::string_view key, float value);
  void setString(std::string_view key, std::string_view value);
  void put(std::string_view key, const Value& value);
  // Adds to a whole number, stopping at the ends of its range; returns the new value.
  int addInt(std::string_view key, int amount);

  bool has(std::string_view key) const;
  void remove(std::string_view key);
  void clear();
  size_t size() const { return values_.size(); }
  // Rises with each change.
  uint64_t version() const { return version_; }
  // Any value as it is shown; 0 for a key that was never written.
  std::string asText(std::string_view key) const;

  // From now on remembers what each key held, until undo() puts that back: one within the other. clear() cannot be
  // undone.
  void remember() { before_.emplace_back(); }
  void undo();

  // While a Draft of it exists, the save file keeps what it had before: what is written goes with a game that ends
  // meanwhile.
  class Draft {
   public:
    explicit Draft(Store& store) : store_(store) { store_.hold(); }
    ~Draft() { store_.release(); }
    Draft(const Draft& other) : Draft(other.store_) {}

   private:
    Store& store_;
  };
  // ... but for what this key holds now.
  void settle(std::string_view key);

  // Every key with its value, in no order.
  void each(const std::function<void(const std::string&, const Value&)>& visit) const;

 private:
  friend class SaveFile;
  struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
  };
  using Map = std::unordered_map<std::string, Value, Hash, std::equal_to<>>;
  using Memory = std::unordered_map<std::string, std::optional<Value>, Hash, std::equal_to<>>;  // none: no such key

  template <class T>
  const T* find(std::string_view key) const;
  template <class T, class Given>
  void set(std::string_view key, const Given& value);

  void note(std::string_view key, Map::const_iterator found);
  void hold();
  void release();
  // What the save file shall hold under this key; none: nothing.
  const Value* settled(const std::string& key) const;

  Map values_;
  std::vector<Memory> before_;   // what was there at each remember() ...
  std::optional<Memory> held_;  // ... and when the first Draft began
  int drafts_ = 0;
  uint64_t version_ = 0;
  bool saved_ = false;  // there is a save file
  // What it has not seen yet: first all keys went, then these changed.
  bool cleared_ = false;
  std::unordered_set<std::string, Hash, std::equal_to<>> changed_;
};

// The current game's store.
Store& store();
