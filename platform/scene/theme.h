// The one look of the whole game: colours, type sizes, frames and spacing by name, read from scenes/theme.xml.
// Lengths are theme units: the screen is 1080 of them high.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/geometry.h"

class XmlFile;  // platform/scene/scene_error.h

struct FrameLook {
  Color top, bottom;  // shading from the upper to the lower edge
  Color border{0, 0, 0, 0};
  float borderWidth = 0;
  float radius = 0;
  Color shadow{0, 0, 0, 0};
  float shadowSize = 0;
  Color shine{0, 0, 0, 0};  // a light line under the upper edge

  friend bool operator==(const FrameLook&, const FrameLook&) = default;
};

class Theme {
 public:
  static constexpr float height = 1080;

  // Reads the file; a mistake in it is told as for any scene file.
  static Theme load();
  static Theme read(const XmlFile& file);

  // A name that the theme lacks throws, and the scene loader says where it stands.
  Color color(std::string_view name) const;  // also "#rrggbb" and plain words
  float type(std::string_view name) const;   // also a plain number
  const FrameLook& frame(std::string_view name) const;
  float length(std::string_view name) const;  // spacing and default sizes; also a plain number

  std::map<std::string, Color, std::less<>> colors;
  std::map<std::string, float, std::less<>> types;
  std::map<std::string, float, std::less<>> lengths;
  std::map<std::string, FrameLook, std::less<>> frames;
};
