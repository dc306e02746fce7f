#include "campaign/members/preview.h"

#include "combat/attributes/calculator.h"

std::vector<Change> whatIf(int place, const std::function<void()>& act, bool all) {
  return whatIf([place](JueSeShuXingGuanLi& numbers) { numbers.HuoQuZuiDaZhaungTai(place); }, act, all);
}
