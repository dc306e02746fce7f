#include "platform/sound/sound_file.h"

#include <array>
#include <cstdint>
#include <fstream>
#include <iterator>
#include <string>
#include <string_view>

namespace {

// A number of `size` bytes, the lowest first; 0 behind the end.
uint64_t number(std::string_view data, size_t at, size_t size) {
  uint64_t value = 0;
  if (at > data.size() || size > data.size() - at) return 0;
  for (size_t i = size; i-- > 0;) value = value << 8 | static_cast<unsigned char>(data[at + i]);
  return value;
}

double secondsOfWav(std::string_view data) {
  double bytesPerSecond = 0;
  for (size_t at = 12; at + 8 <= data.size();) {
    const std::string_view kind = data.substr(at, 4);
    const size_t size = number(data, at + 4, 4);
    if (kind == "fmt ") bytesPerSecond = static_cast<double>(number(data, at + 16, 4));
    if (kind == "data") {
      return bytesPerSecond > 0 ? static_cast<double>(std::min(size, data.size() - at - 8)) / bytesPerSecond : 0;
    }
    at += 8 + size + size % 2;
  }
  return 0;
}

double secondsOfOgg(std::string_view data) {
  const size_t head = data.find("\x01vorbis");
  const size_t last = data.rfind("OggS");
  const auto rate = static_cast<double>(head == data.npos ? 0 : number(data, head + 12, 4));
  return rate > 0 ? static_cast<double>(number(data, last + 6, 8)) / rate : 0;
}

double secondsOfMp3(std::string_view data) {
  constexpr std::array<int, 16> newRates{0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 0};
  constexpr std::array<int, 16> oldRates{0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160, 0};
  constexpr std::array<int, 4> frequencies{44100, 48000, 32000, 0};
  const auto byte = [data](size_t at) { return static_cast<unsigned char>(data[at]); };
  size_t at = 0;
  if (data.starts_with("ID3") && data.size() > 10) {
    at = 10 + (size_t{byte(6)} << 21 | size_t{byte(7)} << 14 | size_t{byte(8)} << 7 | byte(9));
  }
  double seconds = 0;
  while (at + 4 <= data.size()) {
    const int version = byte(at + 1) >> 3 & 3;  // 3 the first, 2 the second, 0 its extension
    const bool frame = byte(at) == 0xff && (byte(at + 1) & 0xe6) == 0xe2 && version != 1;
    const int kilobits = (version == 3 ? newRates : oldRates)[byte(at + 2) >> 4];
    const int frequency = frequencies[byte(at + 2) >> 2 & 3] / (version == 3 ? 1 : version == 2 ? 2 : 4);
    if (!frame || kilobits == 0 || frequency == 0) {
      ++at;
      continue;
    }
    const int samples = version == 3 ? 1152 : 576;
    seconds += static_cast<double>(samples) / frequency;
    at += static_cast<size_t>(samples / 8 * kilobits * 1000 / frequency + (byte(at + 2) >> 1 & 1));
  }
  return seconds;
}

}  // namespace

float secondsOfFile(const std::filesystem::path& file) {
  std::ifstream stream(file, std::ios::binary);
  const std::string data{std::istreambuf_iterator<char>(stream), std::istreambuf_iterator<char>()};
  if (data.starts_with("RIFF")) return static_cast<float>(secondsOfWav(data));
  return static_cast<float>(data.starts_with("OggS") ? secondsOfOgg(data) : secondsOfMp3(data));
}
