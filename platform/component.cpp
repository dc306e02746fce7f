#include "platform/component.h"

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <unordered_map>

#include "platform/content.h"
#include "platform/game.h"
#include "platform/guard.h"
#include "platform/numbers.h"
#include "platform/object.h"
#include "platform/pictures/pictures.h"
#include "platform/sound/sounds.h"

// --- Types --------------------------------------------------------------------------------------------------------

namespace {
struct Types {
  std::deque<ComponentType> all;  // addresses stay
  std::vector<const ComponentType*> list;
  std::unordered_map<std::string_view, const ComponentType*> byName;
};
Types& types() {
  static Types table;
  return table;
}
}  // namespace

const ComponentType& members::enlist(ComponentType type) {
  if (ComponentType::find(type.name)) throw std::logic_error("two components are called " + std::string(type.name));
  std::ranges::sort(type.members, {}, &Member::name);
  type.index = types().all.size();
  types().all.push_back(std::move(type));
  const ComponentType& added = types().all.back();
  types().list.push_back(&added);
  types().byName.emplace(added.name, &added);
  return added;
}

const ComponentType* ComponentType::find(std::string_view name) {
  const auto& byName = types().byName;
  const auto found = byName.find(name);
  return found != byName.end() ? found->second : nullptr;
}

const std::vector<const ComponentType*>& ComponentType::all() { return types().list; }

const Member* ComponentType::member(std::string_view wanted) const {
  const auto found = std::ranges::lower_bound(members, wanted, {}, &Member::name);
  return found != members.end() && found->name == wanted ? &*found : nullptr;
}

// --- Words of scene files -----------------------------------------------------------------------------------------

namespace members {

float number(std::string_view word) {
  if (const auto value = contentNumber(word)) return *value;
  throw std::runtime_error("\"" + std::string(word) + "\" is not a number");
}

bool yes(std::string_view word) {
  if (word != "yes" && word != "no") throw std::runtime_error("\"" + std::string(word) + "\" is neither yes nor no");
  return word == "yes";
}

void readWord(int& value, const std::string& word, Linker&) {
  const auto number = numberIn<int>(word);
  if (!number) throw std::runtime_error("\"" + word + "\" is not a whole number");
  value = *number;
}

void readWord(float& value, const std::string& word, Linker&) { value = number(word); }
void readWord(bool& value, const std::string& word, Linker&) { value = yes(word); }
void readWord(std::string& value, const std::string& word, Linker&) { value = word; }

void readWord(Vec2& value, const std::string& word, Linker&) {
  const size_t gap = word.find(' ');
  if (gap == std::string::npos) throw std::runtime_error("\"" + word + "\" is not two numbers with a blank between");
  value.x = number(std::string_view(word).substr(0, gap));
  value.y = number(std::string_view(word).substr(std::min(word.find_first_not_of(' ', gap), word.size())));
}

void readWord(Color& value, const std::string& word, Linker& linker) { value = linker.color(word); }

void readWord(Picture& value, const std::string& word, Linker&) {
  value = Game::current().pictures.find(word);
  if (!value) throw std::runtime_error("there is no picture \"" + word + "\"");
}

void readWord(Clip& value, const std::string& word, Linker&) {
  value = Game::current().sounds.find(word);
  if (!value) throw std::runtime_error("there is no sound \"" + word + "\"");
}

void readWord(Ref<Object>& value, const std::string& word, Linker& linker) {
  static_cast<Reference&>(value) = linker.object(word);
}

void tooMany(size_t given, size_t room) {
  throw std::runtime_error(std::to_string(given) + " entries where there is room for " + std::to_string(room));
}

int wholeOf(const Argument& argument) {
  if (const int* value = std::get_if<int>(&argument)) return *value;
  const float* value = std::get_if<float>(&argument);
  return value ? whole(static_cast<double>(*value)) : 0;
}
float numberOf(const Argument& argument) {
  if (const int* value = std::get_if<int>(&argument)) return static_cast<float>(*value);
  const float* value = std::get_if<float>(&argument);
  return value ? *value : 0;
}
std::string textOf(const Argument& argument) {
  const auto* value = std::get_if<std::string>(&argument);
  return value ? *value : std::string();
}

}  // namespace members

// --- Components ---------------------------------------------------------------------------------------------------

void Component::onContact(Object&) {}
void Component::onDraw(Canvas&, const Spot&, float) {}

void Component::callLater(float seconds, Call call) {
  const Member* member = type().member(call.operation);
  if (!member || !member->call) {
    diary::error(std::string(type().name) + " has no operation \"" + call.operation + "\"");
    return;
  }
  Game& game = Game::current();
  game.schedule.add(game.now() + framesIn(seconds), std::move(call));
}

void Component::after(float seconds, std::string_view operation, Argument argument) {
  callLater(seconds, {.on = *this, .operation = std::string(operation), .argument = std::move(argument)});
}

void Component::setOut(float seconds, std::string_view operation, Ref<Object> wayBack) {
  callLater(seconds,
            {.on = *this, .operation = std::string(operation), .setOut = true, .wayBack = std::move(wayBack)});
}

void Component::after(float seconds, std::function<void()> function) {
  Game& game = Game::current();
  game.schedule.add(game.now() + framesIn(seconds), {.on = *this, .function = std::move(function)});
}

void Component::cancel(std::string_view operation) { Game::current().schedule.cancel(*this, operation); }
bool Component::awaits() const { return Game::current().schedule.awaits(*this); }

void Component::call(std::string_view operation, const Argument& argument) {
  const Member* member = type().member(operation);
  if (!member || !member->call) {
    diary::error(std::string(type().name) + " has no operation \"" + std::string(operation) + "\"");
    return;
  }
  Game::current().stayAwake();
  guarded(type().name, operation, [&] { member->call(*this, argument); });
}
