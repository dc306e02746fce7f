// Where the game finds its own files: tables, scenes, pictures, sounds; and where it keeps the player's.
#pragma once

#include <filesystem>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

// The full path of a content file such as "data/heroes.tsv" or "scenes/theme.xml"; the file itself need not exist.
// RIFTBANNER_CONTENT names the folder that holds them all; without it, it is the nearest folder above the program that
// has data/ and scenes/ in it.
std::filesystem::path contentFile(std::string_view relative);

// Tables and other lists end with a line "# end", and scene files with their first element: throws a std::runtime_error
// that names a file whose end is missing, as after a download that broke off.
void expectWholeContent();

// The folder of the player's own files; it need not exist yet. Throws a std::runtime_error when the system names none.
std::filesystem::path playersFolder();

// A number of a content file. Nothing in the game is larger than this, and what is would overflow somewhere.
inline constexpr float largestNumber = 100'000;
std::optional<float> contentNumber(std::string_view word);

// Content is found without regard to letter case: A to Z as a to z, everything else as it is.
std::string inSmallLetters(std::string_view text);

// The files under a content folder with one of these endings (".png"), by their path in it: in small letters, without
// the ending.
std::unordered_map<std::string, std::filesystem::path> contentFiles(std::string_view folder,
                                                                    std::initializer_list<std::string_view> endings);
