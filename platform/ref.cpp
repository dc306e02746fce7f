#include "platform/ref.h"

#include <vector>

namespace {

struct Slot {
  Referable* target = nullptr;
  uint32_t generation = 0;
};

// Lives as long as the program, since references in static places outlive a game.
std::vector<Slot>& slots() {
  static auto* table = new std::vector<Slot>(1);  // slot 0 is "none"
  return *table;
}
std::vector<uint32_t>& freeSlots() {
  static auto* list = new std::vector<uint32_t>;
  return *list;
}

}  // namespace

struct Cloning::Notes {
  std::vector<Reference*> copied;
  std::vector<Referable*> originals;
};

namespace {
Cloning* activeCloning = nullptr;
}

Referable::Referable() {
  if (freeSlots().empty()) {
    slot_ = static_cast<uint32_t>(slots().size());
    slots().emplace_back();
  } else {
    slot_ = freeSlots().back();
    freeSlots().pop_back();
  }
  slots()[slot_].target = this;
}

Referable::~Referable() {
  slots()[slot_].target = nullptr;
  ++slots()[slot_].generation;
  freeSlots().push_back(slot_);
}

Reference::Reference(const Referable* target) {
  if (!target) return;
  slot_ = target->slot_;
  generation_ = slots()[slot_].generation;
}

Reference::Reference(const Reference& other) : slot_(other.slot_), generation_(other.generation_) {
  if (activeCloning && slot_ != 0) activeCloning->notes_->copied.push_back(this);
}

Referable* Reference::target() const {
  const Slot& slot = slots()[slot_];
  return slot.generation == generation_ ? slot.target : nullptr;
}

Cloning::Cloning() : notes_(new Notes), outer_(activeCloning) { activeCloning = this; }

Cloning::~Cloning() {
  for (Referable* original : notes_->originals) original->copy_ = nullptr;
  delete notes_;
  if (activeCloning == this) activeCloning = outer_;
}

void Cloning::pair(Referable& original, Referable& copy) {
  original.copy_ = &copy;
  notes_->originals.push_back(&original);
}

void Cloning::finish() {
  activeCloning = outer_;  // references may be copied freely again
  for (Reference* reference : notes_->copied) {
    const Referable* target = reference->target();
    if (target && target->copy_) *reference = Reference(target->copy_);
  }
}
