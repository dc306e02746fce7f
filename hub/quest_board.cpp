#include "hub/quest_board.h"

COMPONENT(RenWuContrroller, XiaFangTiShi, ShouDongGengXinAnNiu)
