// Whom a campaign can hire: heroes in the tavern, soldiers and beasts in the recruitment office. New ones come each day;
// to see others costs a point, of which there are few a day.
#pragma once

#include <string>
#include <string_view>

#include "combat/attributes/calculator.h"
#include "store/roster.h"
#include "store/saved.h"

class HiringPlace {
 public:
  // `service` and `list` begin the names of its keys.
  constexpr HiringPlace(std::string_view service, std::string_view list) : service_(service), list_(list) {}

  SavedInt level() const { return SavedInt(service_, "_DengJi"); }
  SavedInt points() const { return SavedInt(service_, "_ShuaXinDian"); }
  SavedInt visited() const { return SavedInt(service_, "TiShi"); }
  SavedText state() const { return SavedText(service_, "ShuaXin"); }  // run::undrawn or drawn

  // One offer, by its line. An empty unit: nobody is there.
  SavedText unit(int line) const { return SavedText(list_, "_", line); }
  SavedText gear(size_t part, int line) const;  // part as in gearParts
  // How much better or worse than its record it is, in the order of qualityCodes; all heroes are as their records.
  std::array<float, 5> quality(int line) const;
  // Drawn anew with the offers, so that the same hero does not bring the same luck each time.
  SavedInt luck() const { return SavedInt(list_, "_JiHui"); }

  bool heroes() const { return service_ == "JiuGuan"; }
  int lines() const;  // how many of the offers can be seen: more in a larger place
  void redraw() const;

 private:
  void write(int line, const std::string& unit) const;

  std::string_view service_, list_;
};

inline constexpr HiringPlace tavern{"JiuGuan", "JiuGuan"}, recruitmentOffice{"ZhengZhaoSuo", "JiuGuanShiBing"};

namespace hiring {

// The soldiers of whom the office draws: better ones at a higher level, and foreign ones once they are won over.
std::vector<std::string> soldiers();
// What he asks if he comes without his gear.
int feeWithoutGear(int fee);

enum class Answer { hired, noPlace, noFunds };
Answer hire(const HiringPlace& from, int line, int fee, bool withGear);
// What he would be like, hired now.
void foresee(JueSeShuXingGuanLi& numbers, const HiringPlace& from, int line, bool withGear);

}  // namespace hiring
