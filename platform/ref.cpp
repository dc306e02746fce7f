#include "platform/ref.h"

constinit Referable::Slot Referable::none_;
constinit Referable::Slot* Referable::slots_ = &Referable::none_;
constinit int Cloning::running_ = 0;
constinit bool Cloning::cut_ = false;

namespace {
std::vector<uint32_t>& freeSlots() {
  static auto* list = new std::vector<uint32_t>;
  return *list;
}
}  // namespace

// The slots live as long as the program, since references in static places outlive a game.
uint32_t Referable::takeSlot() {
  static auto* all = new std::vector<Slot>(1);
  if (!freeSlots().empty()) {
    const uint32_t slot = freeSlots().back();
    freeSlots().pop_back();
    return slot;
  }
  all->emplace_back();
  slots_ = all->data();
  return static_cast<uint32_t>(all->size() - 1);
}

void Referable::freeSlot(uint32_t slot) {
  slots_[slot].target = nullptr;
  ++slots_[slot].generation;
  freeSlots().push_back(slot);
}

Referable::Referable() : slot_(takeSlot()) { slots_[slot_].target = this; }

Referable::Referable(const Referable& original) : slot_(original.copy_ != 0 ? original.copy_ : takeSlot()) {
  slots_[slot_].target = this;
}

Referable::~Referable() { freeSlot(slot_); }

void Cloning::prepare(const Referable& original) {
  originals_.push_back(const_cast<Referable*>(&original));
  originals_.back()->copy_ = Referable::takeSlot();
}

Cloning::~Cloning() {
  for (Referable* original : originals_) {
    // Left over when the making of the copy failed.
    if (!Referable::slots_[original->copy_].target) Referable::freeSlot(original->copy_);
    original->copy_ = 0;
  }
  if (--running_ == 0) cut_ = false;
}

MissingReference::MissingReference(std::string_view type)
    : std::runtime_error("a reference to " + std::string(type) + " is none") {}

void Reference::missing(std::string_view type) { throw MissingReference(type); }

void Reference::follow() {
  const Referable* original = target();
  if (original && original->copy_ != 0) {
    point(original->copy_);
  } else if (Cloning::cut_) {
    slot_ = generation_ = 0;
  }
}
