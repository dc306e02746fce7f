#include <SDL_misc.h>

#include "platform/web/services.h"

void openPage(const std::string& address) {
  if (address.starts_with("https://") || address.starts_with("http://")) SDL_OpenURL(address.c_str());
}
