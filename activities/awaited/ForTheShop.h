#pragma once
// What the shop asks of events. Without its event, each answers nothing: nobody is a member, and no price changes.

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"
#include "net/data/SFSObject.h"
#include "ui/core/UIObject.h"

// ActivityVip
namespace MemberActivity {
inline bool IsActivityVip() { return Unbuilt(); }
inline bool IsDiamondVip() { return Unbuilt(); }
inline void OpenActivityView() { Unbuilt(); }
}  // namespace MemberActivity

// A step of the point discount season: the cheaper product, and the points that it takes.
struct DiscountSeasonConfigModel {
    std::string ProductId;
    int32_t NeedPoint = 0;
};

// PointDiscountSeasonActivity
namespace PointDiscountSeason {
inline int32_t CurPoint() { return Unbuilt(); }
// The product that a pack is sold as now; none before its first step.
inline std::optional<std::string> CurItemDiscount(const std::string& packId) { return Unbuilt(), std::nullopt; }
inline std::vector<DiscountSeasonConfigModel> ProductDiscountConfig(const std::string& productId) { return Unbuilt(); }
inline void SendPointDiscountSeasonDiscountCmd(int32_t needPoint, const std::string& packId, Callback<> callback) {
    Unbuilt();
}
}  // namespace PointDiscountSeason

// ChristmasOverflowFeedBackActivity
namespace ChristmasOverflowFeedBack {
inline std::vector<std::string> CanExchangeProductList() { return Unbuilt(); }  // none unless it is open
inline std::string GetLangString(const std::string& key) { return Unbuilt(); }
inline void GetChristmasOverflowFeedBackReward(const std::string& packId, const std::string& productId,
                                               Callback<> callback, Callback<SFSObject> handleIap) {
    Unbuilt();
}
}  // namespace ChristmasOverflowFeedBack

// The shop's page with packs of the player's own choice, and the heroes' shop.
namespace OptionalStore {
inline bool CanShow() { return Unbuilt(); }
inline Ref<UIItem> AddToShop(UIContainer& shop, Ptr<Node> parent) { return Unbuilt(); }  // OptionalStoreView
}  // namespace OptionalStore
namespace HeroShopOperation {
inline bool IsIapViewEnterShow() { return Unbuilt(); }
inline void ShowView() { Unbuilt(); }
}  // namespace HeroShopOperation
