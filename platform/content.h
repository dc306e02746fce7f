// Where the game finds its own files: tables, scenes, pictures, sounds.
#pragma once

#include <filesystem>
#include <string_view>

// The full path of a content file such as "data/heroes.tsv" or "scenes/hub.xml"; the file itself need not exist.
// RIFTBANNER_CONTENT names the folder that holds them all; without it, it is the nearest folder above the program that
// has data/ and scenes/ in it.
std::filesystem::path contentFile(std::string_view relative);
