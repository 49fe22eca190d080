/*
 * Manages the block that holds a Counter and, behind it, a counted object. AllocateCounted leaves
 * the counter in `pending`, where the Counted constructor picks it up. When the last owner goes,
 * End destroys the object, but the block stays until the last watcher goes too. `pending` and the
 * list of types have no lock, so all this belongs to one thread.
 */
#include "engine/core/Ref.h"

#include <string>
#include <vector>

#include "engine/core/LiveObjects.h"
#include "engine/core/Slot.h"

namespace {

Counter* pending = nullptr;  // the counter that the next constructed Counted takes

std::vector<LiveType*>& Types() {
    static std::vector<LiveType*> types;
    return types;
}

}  // namespace

void ThrowNone(const char* function) {
    constexpr std::string_view beforeType = "T = ";
    std::string_view type = function;  // "... [T = MailSystem]"
    type.remove_prefix(type.rfind(beforeType) + beforeType.size());
    type.remove_suffix(1);
    throw NoneError(std::string(type) + " is none");
}

Counter::Counter(LiveType& type) : type(type) {
    ++type.live;
    if (!type.listed) {
        type.listed = true;
        Types().push_back(&type);
    }
}

void Counter::End() {
    owners = 1;  // a Ref taken and dropped inside the destructor must not end the object again
    // Set before the destructor runs, so a Weak already locks to none in there.
    destroyed = 1;
    --type.live;
    type.destruct(reinterpret_cast<char*>(this) + type.headSize);
    owners = 0;
    Unwatch();
}

// No destructor is called, as C++ has already undone the parts that were built. The constructor
// may have thrown before Counted took `pending`, so it is cleared.
void Counter::Abandon() {
    pending = nullptr;
    --type.live;
    destroyed = 1;
    owners = 0;
    Unwatch();
}

void Counter::Free() { ::operator delete(this, std::align_val_t(type.alignment)); }

void* AllocateCounted(LiveType& type, size_t size, Counter*& counter) {
    void* block = ::operator new(type.headSize + size, std::align_val_t(type.alignment));
    counter = pending = new (block) Counter(type);
    return static_cast<char*>(block) + type.headSize;
}

// Taking the counter empties `pending`, so a Counted member built after it finds none and throws.
Counted::Counted() : counter(std::exchange(pending, nullptr)) {
    if (!counter) throw std::logic_error("a counted object is made by Make, never as a member or on the stack");
}

Counter* CounterOf(const Counted* object) { return object ? object->GetCounter() : nullptr; }

std::map<std::string, int64_t> LiveObjects::Count() {
    std::map<std::string, int64_t> counts;
    // Types with the same simple name are added together.
    for (const LiveType* type : Types())
        if (type->live) counts[TypeName(type->info)] += type->live;
    return counts;
}
