#pragma once
// Shows where the player can get what he lacks: a row for each source, and the packs that contain it.

#include "city/items/shop/ApproachOfAchieving.h"
#include "ui/alerts/UIAlertBody.h"

class ApproachOfAchievingView : public UIAlertBody {
public:
    // `type2` tells which resource, for example; -1 is any.
    static void Open(const ApproachOfAchievingInfo& info, int32_t type2, const std::string& itemId);

private:
    void OnBind(Binder& node) override;
    void SetData(const ApproachOfAchievingInfo& info, int32_t type2, const std::string& itemId);
    void OnClickGift();

    std::optional<ApproachOfAchievingInfo> mApproach;
    std::string mItemId;
    Ref<TableView> mPlaces;
    Ref<Node> mPacksButton;
};
