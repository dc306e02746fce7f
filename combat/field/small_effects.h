// Small things that live for a moment on the field: explosions, sparks, afterimages.
#pragma once

#include <vector>

#include "platform/component.h"
#include "platform/object.h"
#include "platform/sound/sounds.h"

// Hurts every unit that it touches, of both sides.
class BaoZhaHit : public Component {
 public:
  Ref<Object> ShiFaZhe;  // who caused it
  int CurrentScope = 0;
  float DelateTime = 0;
  Ref<Object> sight;  // what is seen of it
  Clip sound;

  // Sets one off.
  static void explode(const Ref<Object>& from, Vec2 place, int damage, const Ref<Object>& by = nullptr);
  void onStart() override;
  void onContact(Object& other) override;
};

// May leave a status on whoever touches it.
class QiTaHit : public Component {
 public:
  int TeShuZhuangTai = 0, TeShuZhuangTaiChiXu = 0, TeShuZhuangTaiChuFaJiLv = 0;

  void onStart() override;
  void onContact(Object& other) override;
};

// The spark of a hit.
class HitEffectController : public Component {
 public:
  float Timer = 0.2f;
  void onStart() override;
};

// Any effect that ends by itself.
class TeXiaoLife : public Component {
 public:
  float lifeTime = 0.1f;
  void onStart() override { destroy(object(), lifeTime); }
};

// An afterimage: of a unit that left it, or of a skill's object that it strikes along with.
class CanYingContrrlor : public Component {
 public:
  void onStart() override;

  Ref<Object> BenTi;
  // All of one owner, in order of creation.
  static std::vector<Ref<Object>> of(const Object& owner);
};

// A gate whose two wings can be taken away.
class ChengMenKongZhi : public Component {
 public:
  std::vector<Ref<Object>> ZuJian;
  void ChengMenQingChu();
};

// An arrow that follows its target.
class JianShiBullet : public Component {
 public:
  Ref<Object> enemyRoal;
  void onFrame() override;
};
