/*
 * Keeps one stream for each message class received so far, looked up by its type; publishing never
 * makes one, so unheard messages leave nothing behind.
 */
#include "engine/reactive/MessageBroker.h"

#include <typeindex>
#include <unordered_map>

#include "engine/core/Slot.h"

namespace {
Slot<std::unordered_map<std::type_index, Ref<StreamCore>>> streams;
}

Ref<StreamCore> MessageBroker::StreamOf(const std::type_info& type, bool make) {
    if (!make && !streams.IsFilled()) return nullptr;
    auto found = streams->find(type);
    if (found != streams->end()) return found->second;
    return make ? streams->emplace(type, Make<StreamCore>()).first->second : nullptr;
}
