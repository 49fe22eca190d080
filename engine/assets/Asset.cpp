/*
 * Marks assets as destroyed for those who still hold them, and keeps the table of asset classes,
 * searched from the front so that the first match wins.
 */
#include "engine/assets/Asset.h"

#include "engine/core/Slot.h"

namespace {
Slot<std::vector<AssetType>> types;
}

void Destroy(Ptr<Asset> asset) {
    if (!asset) return;
    // Comes before the mark, so OnDestroyed runs while the asset doesn't count as destroyed yet.
    asset->OnDestroyed();
    asset->GetCounter()->SetDestroyed();
}

void AssetTypes::Add(std::vector<AssetType> table) { types->insert(types->end(), table.begin(), table.end()); }

const AssetType* AssetTypes::Find(std::string_view name) {
    for (const AssetType& each : *types)
        if (each.name == name) return &each;
    return nullptr;
}

const AssetType* AssetTypes::FindByEnding(std::string_view ending) {
    if (ending.empty()) return nullptr;
    for (const AssetType& each : *types)
        for (std::string_view rest = each.endings; !rest.empty();) {
            std::string_view one = rest.substr(0, rest.find(' '));
            if (one == ending) return &each;
            // The last word has no space behind it: for "jpg" 4 is cut to 3.
            rest.remove_prefix(std::min(one.size() + 1, rest.size()));
        }
    return nullptr;
}
