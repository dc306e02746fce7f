// Effects that are a status and nothing more.
#include "combat/skill/effects/effects.h"

using namespace verbs;

namespace {

// With the chance that the skill names, or for certain.
template <int id>
void maybe(Cast& on) {
  status(on.target, id, on.layers, on.chance);
}
template <int id>
void always(Cast& on) {
  status(on.target, id, on.layers);
}

const Effects rows({
    {"眩晕", maybe<0>},   {"冰冻", maybe<1>},   {"灼烧", maybe<2>},
    {"中毒", maybe<3>},   {"禁锢", maybe<4>},   {"流血", maybe<5>},
    {"狂暴", always<6>},  {"反戈", always<7>},  {"集中", always<8>},
    {"护卫", always<9>},  {"神速", always<10>}, {"恢复", always<11>},
    {"无", maybe<12>},    {"盾卫", always<13>}, {"格挡", always<16>},
    {"燕返", always<17>}, {"魅惑", maybe<24>},  {"鼓舞", always<27>},
    {"弱化", maybe<28>},  {"感电", maybe<32>},  {"封印", maybe<37>},
    {"易伤", maybe<40>},  {"沉睡", maybe<42>},  {"石化", maybe<47>},
    {"破甲", maybe<51>},  {"复活", maybe<54>},  {"武器祝福", [](Cast& on) { status(on.target, 33, 1); }},
});

}  // namespace
