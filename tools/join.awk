# Decides which sources are compiled as one: neighbours that can't notice each other. CMakeLists.txt calls it, in the
# checkout's folder: awk -v most=LINES -f tools/join.awk SOURCES... The first line that it prints names all files that it
# read. Each other line is something to compile: one source, or several behind all headers that they include.
#
# Sources stand together only if their words mean the same as apart:
# - A name that one defines for itself occurs in no other, in whatever sense.
# - No header that only another one reads declares such a name, or one more thing by a name that is used here.
# - All open the same namespaces, and include the same headers of the system.
# It reads C++ as this project writes it: what is defined for the whole file begins in the first column. When in doubt it
# finds too many names. Then a source is compiled alone, which is slower and nothing else.

# The names that a line defines.
function defined(line,    names, name, enumerators) {
  if (line ~ /^(template|friend|extern|namespace|using [^=]*;|static_assert|[A-Z_]+\()/) return ""
  if (line ~ /^(class|struct|enum class) [A-Za-z0-9_]+;/) return ""
  enumerators = line ~ /^enum / && line !~ /^enum (class|struct) /
  sub(/^#define/, "", line)
  gsub(/"([^"\\]|\\.)*"/, "", line)
  gsub(/::/, "__", line)
  while (gsub(/<[^<>]*>/, "", line)) {}
  while (gsub(/[(][^()]*[)]/, ";", line)) {}
  sub(/[(].*/, ";", line)
  if (!enumerators) {
    while (gsub(/[{][^{};]*[}]/, ";", line)) {}
    sub(/( : |[{]).*/, ";", line)
  }
  gsub(/=[^,;]*/, ";", line)
  while (match(line, /[A-Za-z_][A-Za-z0-9_]* *([[;,:{}]|$)/)) {
    name = substr(line, RSTART, RLENGTH)
    line = substr(line, RSTART + RLENGTH)
    gsub(/[^A-Za-z0-9_]/, "", name)
    if (name !~ /__|^const$/) names = names " " name
  }
  return names
}
# Whether the next line may define more.
function unfinished(line) {
  if (line ~ /^enum .*[{]$/) return 1
  return line !~ /^#|[;{}]$/ && gsub(/[({]/, "", line) == gsub(/[)}]/, "", line)
}

BEGIN { sources = ARGC }
FNR == 1 {
  all = all " " FILENAME
  header = FILENAME ~ /\.h$/
  unnamed = goesOn = 0
  space = ""
}
/^#include "/ {
  name = substr($2, 2, length($2) - 2)
  includes[FILENAME] = includes[FILENAME] " " name
  if (!(name in found)) {
    found[name] = 1
    ARGV[ARGC++] = name  # is read after the others
  }
  next
}
(/^#include <.*\.h>/ && !/gtest/) || (!header && /^using [^=]*;/) { opens[FILENAME] = opens[FILENAME] $0 }
/^#(include|pragma|if|el|endif|undef)/ { next }
!/^}  \/\/ namespace/ { sub(/(^|  )\/\/[^"]*$/, "") }  # comments

header && /^(inline )?namespace .*[{]$/ {
  space = space $(NF - 1) "::"
  declares[FILENAME] = declares[FILENAME] " " $(NF - 1)
  next
}
header && /^}  \/\/ namespace / { sub(/[^:]*::$/, "", space); next }
header && (/^[A-Za-z[#]/ || goesOn) {
  n = split(defined($0), names, " ")
  for (i = 1; i <= n; ++i) {
    name = space names[i]
    if (/^#define/ || (name in home && home[name] != FILENAME)) shared[names[i]] = 1
    home[name] = FILENAME
    declares[FILENAME] = declares[FILENAME] " " names[i]
  }
  goesOn = unfinished($0)
}
header { next }

{ ++size[FILENAME] }
/^namespace [{]/ { unnamed = entered = 1; next }
/^}  \/\/ namespace$/ { unnamed = 0; next }
# A source that is laid out in another way is compiled alone: its names would not be found.
/^namespace([{]|$)/ || (entered && /^[ \t]+[^ \t]/) { size[FILENAME] = most }
NF { entered = 0 }
unnamed && /^[A-Za-z].* operator[^A-Za-z]/ { size[FILENAME] = most }  # has no name to look for
(unnamed && /^[A-Za-z[]/) || /^(static|constexpr|const [^(]*=|class|struct|enum|union|using|#define)/ || goesOn {
  owns[FILENAME] = owns[FILENAME] defined($0) " "
  goesOn = unfinished($0)
}
{
  gsub(/\.\.\./, " ")
  gsub(/(\.|->)[A-Za-z_][A-Za-z0-9_]*/, " ")  # members
  n = split($0, words, /[^A-Za-z0-9_]+/)
  for (i = 1; i <= n; ++i) uses[FILENAME, words[i]] = 1
}

# Follows what a source includes.
function follow(source, file,    names, n, i) {
  n = split(includes[file], names, " ")
  for (i = 1; i <= n; ++i)
    if (!((source, names[i]) in reads)) {
      reads[source, names[i]] = 1
      headers[source] = headers[source] " " names[i]
      follow(source, names[i])
    }
}
function notices(source, other,    names, n, i, more, m, j) {
  n = split(owns[other], names, " ")
  for (i = 1; i <= n; ++i) if ((source, names[i]) in uses) return 1
  n = split(headers[other], names, " ")
  for (i = 1; i <= n; ++i) {
    if ((source, names[i]) in reads) continue
    if (names[i] in opens) return 1
    m = split(declares[names[i]], more, " ")
    for (j = 1; j <= m; ++j) {
      if (index(owns[source], " " more[j] " ")) return 1
      if (more[j] in shared && (source, more[j]) in uses) return 1
    }
  }
  return 0
}
function fits(source, group,    i, other) {
  if (lines[group] + size[source] > most) return 0
  for (i = 1; i <= members[group]; ++i) {
    other = member[group, i]
    if (opens[source] != opens[other] || notices(source, other) || notices(other, source)) return 0
  }
  return 1
}

END {
  print all
  for (s = 1; s < sources; ++s) {
    source = ARGV[s]
    follow(source, source)
    folder = source
    sub(/\/.*/, "", folder)
    if (folder != place) start = groups + 1
    place = folder
    for (g = groups; g >= start && !fits(source, g); --g) {}
    if (g < start) g = ++groups
    member[g, ++members[g]] = source
    lines[g] += size[source]
  }
  for (g = 1; g <= groups; ++g) {
    line = ""
    for (i = 1; i <= members[g]; ++i) line = line " " member[g, i]
    if (members[g] > 1) for (i = members[g]; i > 0; --i) line = includes[member[g, i]] line
    print substr(line, 2)
  }
}
