// Effects that are a status and nothing more.
#include "combat/skill/effects/effects.h"

using namespace verbs;

namespace {

// With the chance that the skill names, or for certain.
template <Status::Id id>
void maybe(Cast& on) {
  status(on.target, id, on.layers, on.chance);
}
template <Status::Id id>
void always(Cast& on) {
  status(on.target, id, on.layers);
}

const Effects statusRows({
    {"眩晕", maybe<Status::stunned>},
    {"冰冻", maybe<Status::frozen>},
    {"灼烧", maybe<Status::burning>},
    {"中毒", maybe<Status::poisoned>},
    {"禁锢", maybe<Status::rooted>},
    {"流血", maybe<Status::bleeding>},
    {"狂暴", always<Status::raging>},
    {"反戈", always<Status::thorny>},
    {"集中", always<Status::focused>},
    {"护卫", always<Status::guarding>},
    {"神速", always<Status::heroic>},
    {"恢复", always<Status::recovering>},
    {"无", maybe<Status::relying>},
    {"盾卫", always<Status::enchanting>},
    {"格挡", always<Status::blocking>},
    {"燕返", always<Status::parrying>},
    {"魅惑", maybe<Status::charmed>},
    {"鼓舞", always<Status::inspired>},
    {"弱化", maybe<Status::weakened>},
    {"感电", maybe<Status::shocked>},
    {"封印", maybe<Status::sealed>},
    {"易伤", maybe<Status::vulnerable>},
    {"沉睡", maybe<Status::asleep>},
    {"石化", maybe<Status::petrified>},
    {"破甲", maybe<Status::armourBroken>},
    {"复活", always<Status::returning>},
    {"武器祝福", [](Cast& on) { status(on.target, Status::empowered, 1); }},
});

}  // namespace
