// Reads a data file row by row and knows where it stands, so that a fault names the file, the row and the column.
#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// A data file that cannot be used as it is. The text says where and why.
class DataError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class Rows {
 public:
  // Reads the header. The text must live as long as the cells are used.
  Rows(std::string_view file, std::string_view text);

  // Goes on to the next row that is no comment and splits it into cells; false at the end.
  bool next();
  const std::vector<std::string_view>& header() const { return header_; }
  const std::vector<std::string_view>& cells() const { return cells_; }
  int row() const { return row_; }

  // Ends the reading with a fault in the current row; columns count from 0, none means the whole row.
  [[noreturn]] void fail(std::optional<size_t> column, std::string_view fault) const;

 private:
  std::string_view file_;
  std::string_view rest_;
  std::vector<std::string_view> header_;
  std::vector<std::string_view> cells_;
  int row_ = 0;
};

// Takes the part before the next mark off a text.
std::string_view cutOff(std::string_view& rest, char mark);
// A text in quotes for a fault, shortened.
std::string quoted(std::string_view text);
// The whole text of data/NAME.tsv, or of a file whose name has another ending.
std::string readDataFile(std::string_view name);
