/*
 * Holds the one shared accessor of each class in a map by type. Removal takes the accessor out of
 * the map, lets it release itself and then clears its disposables.
 */
#include "foundation/utils/DataAccessor.h"

#include <map>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {
Slot<std::map<std::type_index, Ref<DataAccessor>>> accessors;
}

Ptr<DataAccessor> DataAccessor::TryGetCache(std::type_index type) {
    const auto found = accessors->find(type);
    return found == accessors->end() ? nullptr : found->second.Raw();
}
void DataAccessor::Store(std::type_index type, Ref<DataAccessor> accessor) { (*accessors)[type] = std::move(accessor); }

void DataAccessor::Release() {
    Guard("a data accessor", [&] { OnRelease(); });
    mDisposables.Clear();
}

void DataAccessor::RemoveAccessor(std::type_index type) {
    const auto cached = accessors->extract(type);  // out first: releasing it may ask for a new one
    if (cached) cached.mapped()->Release();
}

void DataAccessor::RemoveAllAccessor() {
    // The map is emptied before the loop, so an accessor stored during a release doesn't disturb
    // it and stays cached.
    for (const auto& [type, accessor] : std::exchange(*accessors, {})) accessor->Release();
}
