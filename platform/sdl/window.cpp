#include "platform/sdl/window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>

#include "platform/drawing.h"
#include "platform/game.h"
#include "platform/save_file.h"
#include "platform/sdl/notice.h"
#include "platform/sdl/painted.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace {

using Seconds = std::chrono::duration<double>;
using Clock = std::chrono::steady_clock;

constexpr int leastWidth = 1280, leastHeight = 720;
constexpr double mostDue = 6;  // frames for one picture, at usual speed; a game that cannot keep up slows down

InputKey keyOf(SDL_Scancode code) {
  switch (code) {
    case SDL_SCANCODE_W: return InputKey::w;
    case SDL_SCANCODE_A: return InputKey::a;
    case SDL_SCANCODE_S: return InputKey::s;
    case SDL_SCANCODE_D: return InputKey::d;
    case SDL_SCANCODE_Q: return InputKey::q;
    case SDL_SCANCODE_E: return InputKey::e;
    case SDL_SCANCODE_R: return InputKey::r;
    case SDL_SCANCODE_SPACE: return InputKey::space;
    case SDL_SCANCODE_RETURN:
    case SDL_SCANCODE_KP_ENTER: return InputKey::enter;
    case SDL_SCANCODE_AC_BACK:
    case SDL_SCANCODE_ESCAPE: return InputKey::escape;
    case SDL_SCANCODE_BACKSPACE: return InputKey::backspace;
    case SDL_SCANCODE_DELETE: return InputKey::del;
    case SDL_SCANCODE_LEFT: return InputKey::left;
    case SDL_SCANCODE_RIGHT: return InputKey::right;
    case SDL_SCANCODE_HOME: return InputKey::home;
    case SDL_SCANCODE_END: return InputKey::end;
    case SDL_SCANCODE_TAB: return InputKey::tab;
    default: return InputKey::none;
  }
}

// Held down, these act again and again.
bool repeats(InputKey key) {
  return key == InputKey::backspace || key == InputKey::del || key == InputKey::left || key == InputKey::right;
}

int buttonOf(Uint8 button) {
  return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : -1;
}

// Without a display, SDL goes on with a driver that shows nothing, unless one was asked for by name.
bool drawsForNobody() {
  const char* named = SDL_getenv("SDL_VIDEODRIVER");
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return !(named && *named) && (driver == "offscreen" || driver == "dummy" || driver == "evdev");
}

// Linux shows each graphics card as a device. Without one, asking for its drawing tools would only take time.
bool mayHaveCard() {
#if defined(__linux__) && !defined(__ANDROID__)
  constexpr const char* devices[] = {"/dev/dri", "/dev/nvidiactl", "/dev/nvmap", "/dev/dxg"};
  return std::ranges::any_of(devices, [](const char* device) { return std::filesystem::exists(device); });
#else
  return true;
#endif
}

// Where a display has room for a window and its title bar.
SDL_Rect roomOn(int display) {
  constexpr int titleBar = 48;
  SDL_Rect room{0, 0, leastWidth, leastHeight + titleBar};
  SDL_GetDisplayUsableBounds(display, &room);
  room.h -= titleBar;
  return room;
}

// Where there is no graphics card, the processor may pretend to be one: then it is far quicker to draw without it.
bool isImitated(SDL_Renderer* renderer) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer, &info);
  if (!std::string_view(info.name).starts_with("opengl")) return false;
  using GetString = const char* (*)(unsigned);
  const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
  constexpr unsigned rendererName = 0x1f01;
  const char* name = getString ? getString(rendererName) : nullptr;
  const std::string_view card = name ? name : "";
  return card.find("llvmpipe") != card.npos || card.find("softpipe") != card.npos || card.find("SwiftShader") != card.npos;
}

// Paints what the desktop shows by itself; it takes a copy.
template <class Take>
void handOut(Picture picture, int size, Take&& take) {
  Fonts fonts;
  Bitmap pixels = paintPicture(*picture.source(), size, size, fonts).pixels;
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.row(0), size, size, 32, size * 4, SDL_PIXELFORMAT_RGBA32);
  take(surface);
  SDL_FreeSurface(surface);
}

// Pictures come and go by the dozen. Memory that was used before is far quicker to write to than what is new.
void keepMemory() {
#ifdef __GLIBC__
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
#endif
}

// What was freed stays with the game, in thousands of gaps. To hand it back can take longer than a press may wait, so
// that is for when the player has long been away.
void returnMemory() {
#ifdef __GLIBC__
  malloc_trim(0);
#endif
}

}  // namespace

Window::Window(const Display& wishes) {
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  // Nothing here is only watched for minutes: whoever does nothing is away, and the desktop may lock and sleep.
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || drawsForNobody()) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error(
        "no display was found.\n"
        "The game needs a desktop: start it in a graphical session, where DISPLAY or WAYLAND_DISPLAY is set.\n"
        "To try it on a machine without one: riftbanner --no-window");
  }
  keepMemory();
  // At once as large as it will be: another size would cost its picture.
  const SDL_Rect room = roomOn(0);
  SDL_Rect place = room;
  if (wishes.fullScreen) SDL_GetDisplayBounds(0, &place);
  const auto open = [&] {
    window_ = SDL_CreateWindow("Riftbanner", place.x, place.y, place.w, place.h,
                               SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  };
  if (mayHaveCard()) {
    open();
    constexpr Uint32 wanted = SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE;
    card_ = window_ ? SDL_CreateRenderer(window_, -1, wanted) : nullptr;
    if (card_ && isImitated(card_)) {
      SDL_DestroyRenderer(card_);
      card_ = nullptr;
    }
    if (!card_ && window_) SDL_DestroyWindow(window_);  // it was made for a card
  }
  if (!card_) {
    // X11 takes what the processor drew as it is. Others, such as Wayland, can show it only like a card's picture.
    if (SDL_GetCurrentVideoDriver() == std::string_view("x11")) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    open();
  }
  try {
    if (!window_) throw std::runtime_error(std::string("the window cannot be opened: ") + SDL_GetError());
    canvas_ = std::make_unique<SdlCanvas>(*window_, card_);
  } catch (...) {
    close();
    throw;
  }
  // SDL 3 lays a window's title bar above the place that was asked for, where nobody could reach it.
  int bar = 0;
  if (!wishes.fullScreen && SDL_GetWindowBordersSize(window_, &bar, nullptr, nullptr, nullptr) == 0) {
    SDL_SetWindowPosition(window_, room.x, room.y + bar);
  }
  SDL_SetWindowMinimumSize(window_, std::min(leastWidth, room.w), std::min(leastHeight, room.h));
  SDL_StopTextInput();
  apply(wishes);
  width_ = room.w, height_ = room.h;
}

Window::~Window() { close(); }

void Window::close() {
  canvas_.reset();
  SDL_FreeCursor(cursor_);
  if (card_) SDL_DestroyRenderer(card_);
  if (window_) SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::play(Game& game) {
  handOut(game.pictures.find("paint:item/banner #b8402c #e8b84a"), 128,
          [this](SDL_Surface* icon) { SDL_SetWindowIcon(window_, icon); });
  for (Clock::time_point last = Clock::now(); !game.display.quit;) {
    const Clock::time_point now = Clock::now();
    turn(game, now - last);
    game.sounds.speaker().attend();
    last = now;
    if (hidden() || rests()) {
      if (++naps_ == 900) returnMemory();  // after a minute
      SDL_WaitEventTimeout(nullptr, 66);  // four frames, or until the player does something
      continue;
    }
    const Seconds picture(1.0 / std::clamp(game.display.frameRate, 10, 240));
    std::this_thread::sleep_until(now + std::chrono::duration_cast<Clock::duration>(picture));
  }
}

void showFailure(const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Riftbanner", text.c_str(), nullptr);
}

void Window::turn(Game& game, Seconds sinceLast) {
  if (!game.notice.empty()) return showNotice(game);
  if (waits_) {
    game.input.letGo();
    readEvents(game, aside_);
    aside_.endFrame();
    drawWorld(*canvas_);
    return show(game);
  }
  readEvents(game, game.input);
  // The scenes that lead to the first screen take no time: nobody has to watch a bar for them.
  if (scene_.empty() && game.scenes.busy()) {
    for (int frames = 0, calm = 0; frames < 1000 && calm < 2; ++frames) {
      game.frame();
      calm = game.scenes.busy() ? 0 : calm + 1;
    }
  }

  // To build a scene takes long enough: its first picture has the next turn, and its time begins with that.
  const std::string running = game.scenes.current();
  const bool isNew = scene_ != running && !hidden();
  due_ = isNew ? 1 : std::min(due_ + sinceLast.count() * 60 * game.speed(), mostDue * game.speed());
  // Rounded, so that the small delays of a screen do not make the game stumble.
  const auto frames = static_cast<int>(std::lround(due_));
  due_ -= frames;
  if (frames == 0) return;
  for (int i = 1; i < frames && !game.display.quit; ++i) {
    game.frame();
    if (game.scenes.current() != running) return;
  }
  const Clock::time_point enough = Clock::now() + std::chrono::milliseconds(12);
  while (!isNew && game.hurrying() && !game.display.quit && Clock::now() < enough) {
    game.frame();
    if (game.scenes.current() != running) return;
  }
  if (!game.display.quit && game.frame(hidden() ? nullptr : canvas_.get())) show(game);
  apply(game.display);
}

// A new scene appears as a whole, and its time begins when it is seen.
void Window::show(const Game& game) {
  const bool isNew = scene_ != game.scenes.current();
  waits_ = !canvas_->finish(isNew) && isNew;
  if (!waits_) scene_ = game.scenes.current();
  // Only what goes on moving has to be smooth: a change now and then wakes nobody, and keeps nobody awake.
  if (waits_) quiet_ = 0;
  else if (canvas_->still()) quiet_ = std::min(quiet_ + 1, restful + 1);
  else quiet_ = quiet_ > restful ? restful : std::max(quiet_ - 4, 0);
}

bool Window::hidden() const { return (SDL_GetWindowFlags(window_) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) != 0; }

void Window::showNotice(Game& game) {
  game.input.letGo();
  readEvents(game, aside_);
  const Notice notice(game.theme, game.save && game.save->state() == SaveFile::State::off);
  if (const auto answer = notice.answer(aside_, game.screen)) {
    game.notice.clear();
    if (answer == Notice::Answer::leave) game.display.quit = true;
  }
  aside_.endFrame();
  drawWorld(*canvas_);
  if (!game.notice.empty()) notice.draw(*canvas_, game.notice);
  canvas_->finish();
  if (canvas_->still() && !rests()) ++quiet_;
}

void Window::readEvents(Game& game, Input& input) {
  Display& display = game.display;
  int width = 1, height = 1;
  SDL_GetWindowSize(window_, &width, &height);
  const Vec2 screen = canvas_->size(), scale = {screen.x / static_cast<float>(width), screen.y / static_cast<float>(height)};
  const auto pixels = [&](int x, int y) { return Vec2{static_cast<float>(x), static_cast<float>(y)} * scale; };
  const auto isMouse = [&](Uint32 which) { return which != SDL_TOUCH_MOUSEID || display.touchesAsMouse; };
  const auto touch = [&](const SDL_TouchFingerEvent& finger, TouchPhase phase) {
    input.touch(finger.fingerId, phase, Vec2{finger.x, finger.y} * screen);
  };

  for (SDL_Event event; SDL_PollEvent(&event);) {
    quiet_ = naps_ = 0;
    switch (event.type) {
      case SDL_QUIT: display.quit = true; break;
      case SDL_WINDOWEVENT:
        canvas_->renew();  // another size, or something lay over it
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) input.letGo();
        break;
      case SDL_RENDER_TARGETS_RESET:
      case SDL_RENDER_DEVICE_RESET: canvas_->forget(); break;
      case SDL_MOUSEMOTION:
        if (isMouse(event.motion.which)) input.movePointer(pixels(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (!isMouse(event.button.which)) break;
        input.movePointer(pixels(event.button.x, event.button.y));
        input.button(buttonOf(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
        break;
      case SDL_MOUSEWHEEL:
        input.turnWheel(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.wheel.preciseY : event.wheel.preciseY);
        break;
      case SDL_FINGERDOWN: touch(event.tfinger, TouchPhase::began); break;
      case SDL_FINGERMOTION: touch(event.tfinger, TouchPhase::moved); break;
      case SDL_FINGERUP: touch(event.tfinger, TouchPhase::ended); break;
      case SDL_KEYDOWN:
      case SDL_KEYUP: {
        const InputKey key = keyOf(event.key.keysym.scancode);
        const bool down = event.type == SDL_KEYDOWN;
        // Ctrl and the space bar switch the input method, not the round.
        const bool chord = (event.key.keysym.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI)) != 0;
        if (down && (chord || event.key.repeat) && !repeats(key)) break;
        // While the input method works on a word, the keys are its own.
        if (down && !input.composition().empty()) break;
        input.key(key, down);
        break;
      }
      case SDL_TEXTINPUT:
        input.type(event.text.text);
        input.compose("");
        break;
      case SDL_TEXTEDITING: input.compose(event.edit.text); break;
      case SDL_TEXTEDITING_EXT:
        input.compose(event.editExt.text);
        SDL_free(event.editExt.text);
        break;
      default: break;
    }
  }
  game.screen = canvas_->size();
}

void Window::apply(const Display& display) {
  if (display.fullScreen != applied_.fullScreen) display.fullScreen ? fillScreen() : leaveScreen();
  // The player may have given the window another size since: only a new wish of the game counts.
  if (display.windowSize != applied_.windowSize && !display.fullScreen) {
    SDL_SetWindowSize(window_, static_cast<int>(display.windowSize.x), static_cast<int>(display.windowSize.y));
  }
  if (display.typing != applied_.typing) display.typing ? SDL_StartTextInput() : SDL_StopTextInput();
  if (display.typing && (!applied_.typing || display.typingPlace != applied_.typingPlace)) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    const Vec2 place = display.typingPlace * (static_cast<float>(width) / canvas_->size().x);
    const SDL_Rect area{static_cast<int>(place.x), static_cast<int>(place.y), 1, 1};
    SDL_SetTextInputRect(&area);
  }
  if (display.cursor != applied_.cursor) showCursor(display.cursor);
  applied_ = display;
}

// SDL asks the window manager for the whole screen, and believes that it got it. Where there is none, the window has to
// be as large by itself, or presses would miss what is seen.
void Window::fillScreen() {
  SDL_GetWindowSize(window_, &width_, &height_);
  SDL_Rect screen{0, 0, width_, height_};
  SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window_), &screen);
  SDL_SetWindowSize(window_, screen.w, screen.h);
  SDL_SetWindowPosition(window_, screen.x, screen.y);
  SDL_SetWindowFullscreen(window_, SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Window::leaveScreen() {
  SDL_Rect room{0, 0, width_, height_};
  SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window_), &room);
  SDL_SetWindowFullscreen(window_, 0);
  SDL_SetWindowSize(window_, width_, height_);
  SDL_SetWindowPosition(window_, room.x + (room.w - width_) / 2, room.y + (room.h - height_) / 2);
}

void Window::showCursor(Picture picture) {
  SDL_Cursor* before = std::exchange(cursor_, nullptr);
  if (picture) handOut(picture, 48, [this](SDL_Surface* pixels) { cursor_ = SDL_CreateColorCursor(pixels, 0, 0); });
  SDL_SetCursor(cursor_ ? cursor_ : SDL_GetDefaultCursor());
  SDL_FreeCursor(before);
}
