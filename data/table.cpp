#include "data/table.h"

#include <cmath>
#include <unordered_set>

#include "data/rows.h"
#include "platform/numbers.h"

namespace {

void checkHeader(const Rows& rows) {
  const auto& header = rows.header();
  if (header[0] != "@tag") rows.fail(0, "the header must begin with @tag");
  for (size_t column = 1; column < header.size(); ++column) {
    const std::string_view name = header[column];
    if (!name.ends_with(":i") && !name.ends_with(":f") && !name.ends_with(":s"))
      rows.fail(column, "the header must end with :i, :f or :s");
    if (name.find("{}") == std::string_view::npos) rows.fail(column, "the header has no {} for the tag");
  }
}

// The header without its kind, with the tag for {} and the index for *.
std::string keyOf(std::string_view header, std::string_view tag, int index) {
  std::string key;
  key.reserve(header.size() + tag.size());
  for (const char sign : header.substr(0, header.size() - 2)) {
    if (sign == '{') {
      key += tag;
    } else if (sign == '*') {
      key += std::to_string(index);
    } else if (sign != '}') {
      key += sign;
    }
  }
  return key;
}

// A text with its escapes resolved; nothing when one of them is unknown.
std::optional<std::string> unescaped(std::string_view text) {
  if (text == "\"\"") return "";
  std::string result;
  result.reserve(text.size());
  for (size_t at = 0; at < text.size(); ++at) {
    if (text[at] != '\\') {
      result += text[at];
      continue;
    }
    switch (++at < text.size() ? text[at] : ' ') {
      case 'r': result += '\r'; break;
      case 'n': result += '\n'; break;
      case 't': result += '\t'; break;
      case '\\': result += '\\'; break;
      default: return {};
    }
  }
  return result;
}

}  // namespace

Table::Table(std::string_view name, std::string text) : text_(std::move(text)) {
  Rows rows(name, text_);
  checkHeader(rows);
  std::unordered_set<std::string_view> seen;
  while (rows.next()) {
    const std::string_view tag = rows.cells()[0];
    if (tag.empty() || tag.find(' ') != std::string_view::npos) rows.fail(0, quoted(tag) + " is no tag");
    if (!seen.insert(tag).second) rows.fail(0, quoted(tag) + " has a row already");
    tags_.push_back(tag);
    for (size_t column = 1; column < rows.cells().size(); ++column) readCell(rows, column);
  }
}

void Table::readCell(const Rows& rows, size_t column) {
  std::string_view cell = rows.cells()[column];
  if (cell.empty()) return;
  if (rows.header()[column].find('*') == std::string_view::npos) return add(rows, column, 0, cell);
  bool more = true;
  for (int index = 0; more; ++index) {
    more = cell.find(',') != std::string_view::npos;
    const std::string_view part = cutOff(cell, ',');
    if (part.empty()) rows.fail(column, "the list has an empty place");
    if (part != "-") add(rows, column, index, part);
  }
}

void Table::add(const Rows& rows, size_t column, int index, std::string_view text) {
  const std::string_view header = rows.header()[column];
  const std::string_view tag = rows.cells()[0];
  Entry entry{keyOf(header, tag, index), {}, tag, header, rows.row()};
  if (text == "!") {
    // No value: the key goes.
  } else if (header.ends_with('i')) {
    entry.value = numberIn<int32_t>(text);
    if (!entry.value) rows.fail(column, quoted(text) + " is not a whole number");
  } else if (header.ends_with('f')) {
    const std::optional<float> value = numberIn<float>(text);
    if (!value || !std::isfinite(*value)) rows.fail(column, quoted(text) + " is not a number");
    entry.value = value;
  } else {
    entry.value = unescaped(text);
    if (!entry.value) rows.fail(column, "a \\ must be followed by r, n, t or \\");
  }
  entries_.push_back(std::move(entry));
}

void Table::write(Store& store) const {
  for (const Entry& entry : entries_) entry.value ? store.put(entry.key, *entry.value) : store.remove(entry.key);
}
