#pragma once
// What the shop asks of events. Without its event, each answers nothing.

#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"
#include "net/data/SFSObject.h"

// ChristmasOverflowFeedBackActivity
namespace ChristmasOverflowFeedBack {
inline std::vector<std::string> CanExchangeProductList() { return Unbuilt(); }  // none unless it is open
inline std::string GetLangString(const std::string& key) { return Unbuilt(); }
inline void GetChristmasOverflowFeedBackReward(const std::string& packId, const std::string& productId,
                                               Callback<> callback, Callback<SFSObject> handleIap) {
    Unbuilt();
}
}  // namespace ChristmasOverflowFeedBack
