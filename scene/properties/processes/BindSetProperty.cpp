/*
 * Hands newly added parts their owner once, and later tells the kept ones that it is left or
 * destroyed.
 */
#include "scene/properties/processes/BindSetProperty.h"

#include <algorithm>

#include "engine/core/Log.h"

void BindSetProperty::OnInitialize(Ptr<ISupersetInterface> super, bool keep) {
    // The list is emptied first: a part added during the loop waits for the next call.
    for (const Ref<ISubsetInterface>& each : std::exchange(added, {})) {
        if (super) each->SetSuperset(super);
        if (keep) kept.push_back(each);
    }
}

void BindSetProperty::ClearOnExitingWithoutSubsets(const RefList<ISubsetInterface>& subsets) {
    for (const Ref<ISubsetInterface>& each : RefList<ISubsetInterface>(kept))  // a copy, in case a part clears the set
        if (std::find(subsets.begin(), subsets.end(), each) == subsets.end())
            Guard("leaving a part for a while", [&] { each->ClearOnExiting(); });
}

void BindSetProperty::ClearOnLeave() {
    added.clear();
    // Taken out first, so a second call finds nothing to clean up.
    for (const Ref<ISubsetInterface>& each : std::exchange(kept, {}))
        Guard("leaving a part", [&] { each->ClearOnLeave(); });
}
