// What the game has to know of a sound file without playing it.
#pragma once

#include <filesystem>

// How long a WAV, Ogg Vorbis or MP3 file plays; 0 when it is none of them, or damaged.
float secondsOfFile(const std::filesystem::path& file);
