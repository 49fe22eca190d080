#pragma once
// What the server's reward records look like.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class ItemPresenterInfo;
class SFSArray;

namespace RewardItemFactory {
inline RefList<ItemPresenterInfo> CreateRewardItems(const SFSArray& rewards) { return Unbuilt(); }
}  // namespace RewardItemFactory
