// One table of the game: a text file under data/ as the keys and values that it writes into the save.
//
// The file has one record to a row, its cells parted by tabs. The header's first column is @tag, the others are key
// patterns: {}_MHP:i, JiNeng*_{}:i, Equip_{}:s. {} stands for the row's tag, * for an index from 0 (the cell is then a
// list, parted by commas), :i :f :s for whole number, fraction and text. An empty cell writes nothing, "" writes the
// empty text, - in a list leaves its place out, ! deletes the key. \r \n \t \\ are escapes, # starts a comment line.
// The last line is "# end": without it the file was cut off.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/store.h"

class Rows;

class Table {
 public:
  // One key of the save, and the cell that it comes from.
  struct Entry {
    std::string key;
    std::optional<Store::Value> value;  // none: the key is deleted
    std::string_view tag;
    std::string_view column;  // the column's header
    int row;                  // the line in the file
  };

  // Reads the text of data/NAME.tsv; throws a DataError at the first fault.
  Table(std::string_view name, std::string text);
  Table(const Table&) = delete;
  Table& operator=(const Table&) = delete;

  void write(Store& store) const;
  const std::vector<Entry>& entries() const { return entries_; }
  const std::vector<std::string_view>& tags() const { return tags_; }

 private:
  void readCell(const Rows& rows, size_t column);
  void add(const Rows& rows, size_t column, int index, std::string_view text);

  std::string text_;  // tags and headers point into it
  std::vector<std::string_view> tags_;
  std::vector<Entry> entries_;
};
