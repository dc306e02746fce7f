// What the objects of skills, explosions and lasting tile effects are made from. data/skill_objects.tsv says what each
// does; a scene may put templates of its own in their places.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/component.h"
#include "platform/object.h"

// The strikes and markers that effects and traits lay. Some are rows of data/skill_objects.tsv, such as lasting_2.
struct Laid {
  enum Id : int { gas = 0, flames = 1, strike = 2, blast = 3, vines = 4, afterimage = 5, sweep = 7, fireSweep = 8 };
};

// The registry of a battle. Every object of a skill is a clone of what HuoQu gives.
class JiNengGuanLi : public Component {
 public:
  JiNengGuanLi() = default;
  JiNengGuanLi(const JiNengGuanLi& other);

  Ref<Object> HuoQu(int JiNengTag);
  Ref<Object> lasting(int laid);
  // A lasting tile effect of a kind, such as "火焰".
  Ref<Object> tile(const std::string& kind, const std::string& look = {});
  Ref<Object> explosion(int width);

  std::vector<Ref<Object>> JiNengPrefabs, JiNengPrefabsA;  // skills 0 to 31, and from 32 on
  std::vector<Ref<Object>> ChiXuWuTiPrefabs;

 private:
  template <class Make>
  Ref<Object> made(const std::string& name, Make&& make);
  std::map<std::string, std::unique_ptr<Object>, std::less<>> made_;
};
