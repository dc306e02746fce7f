#include "platform/painter.h"

#include <algorithm>

Bitmap paint(const Emblem& emblem, int width, int height, const GlyphSource& glyphs) {
  Bitmap picture(width, height);
  const float w = static_cast<float>(width), h = static_cast<float>(height), size = std::min(w, h) / 100;
  const Affine place = Affine::move({w / 2 - 50 * size, h / 2 - 50 * size}) * Affine::size(size, size);
  const Outline shield = Outline::parse("M12 12 Q50 20 88 12 Q92 66 50 94 Q8 66 12 12 Z");
  picture.draw(picture.filled(shield, place), Ink::linear({0, 0}, mix(emblem.main, {255, 255, 255, 255}, 0.15f), {0, h}, mix(emblem.main, {0, 0, 0, 255}, 0.3f)));
  picture.draw(picture.stroked(shield, 5, place), emblem.accent);
  if (glyphs && !emblem.sign.empty()) {
    const Mask glyph = glyphs(emblem.sign, static_cast<int>(48 * size)).trimmed();
    const Vec2 box{static_cast<float>(glyph.width), static_cast<float>(glyph.height)};
    picture.draw(glyph.fitted(Vec2{w, h * 0.96f} / 2 - box / 2, box), emblem.accent);
  }
  return picture;
}
