#include "data/rows.h"

#include <algorithm>
#include <fstream>

#include "platform/content.h"
#include "platform/utf8.h"

namespace {

// A file saved in another encoding would show nothing but wrong signs.
bool isUtf8(std::string_view text) {
  while (!text.empty())
    if (takeCharacter(text) == U'\uFFFD') return false;
  return true;
}

}  // namespace

std::string_view cutOff(std::string_view& rest, char mark) {
  const size_t end = std::min(rest.find(mark), rest.size());
  const std::string_view part = rest.substr(0, end);
  rest.remove_prefix(std::min(end + 1, rest.size()));
  return part;
}

std::string quoted(std::string_view text) { return "'" + std::string(text.substr(0, 60)) + "'"; }

Rows::Rows(std::string_view file, std::string_view text) : file_(file), rest_(text) {
  if (rest_.starts_with("\xef\xbb\xbf")) rest_.remove_prefix(3);
  if (!next()) fail({}, "the header is missing");
  header_ = cells_;
}

bool Rows::next() {
  while (!rest_.empty()) {
    ++row_;
    std::string_view line = cutOff(rest_, '\n');
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (line.starts_with('#')) continue;
    cells_.assign(1, {});
    while (line.find('\t') != std::string_view::npos) {
      cells_.back() = cutOff(line, '\t');
      cells_.emplace_back();
    }
    cells_.back() = line;
    for (size_t column = 0; column < cells_.size(); ++column)
      if (!isUtf8(cells_[column])) fail(column, "the text is not UTF-8");
    if (!header_.empty() && cells_.size() != header_.size())
      fail({}, "the row has " + std::to_string(cells_.size()) + " cells, the header " + std::to_string(header_.size()));
    return true;
  }
  return false;
}

void Rows::fail(std::optional<size_t> column, std::string_view fault) const {
  std::string text = "data/" + std::string(file_) + ".tsv, row " + std::to_string(row_);
  if (column) text += ", column " + std::to_string(*column + 1);
  if (column && *column < header_.size()) text.append(" (").append(header_[*column]).append(")");
  throw DataError(text.append(": ").append(fault));
}

std::string readDataFile(std::string_view name) {
  const std::string relative = "data/" + std::string(name) + (name.find('.') == name.npos ? ".tsv" : "");
  std::ifstream file(contentFile(relative), std::ios::binary | std::ios::ate);
  if (!file) throw DataError(relative + " is missing");
  std::string text(static_cast<size_t>(file.tellg()), '\0');
  file.seekg(0).read(text.data(), static_cast<std::streamsize>(text.size()));
  if (!file) throw DataError(relative + " cannot be read");
  return text;
}
