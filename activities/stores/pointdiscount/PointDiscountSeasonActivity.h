#pragma once
// "Season of Discounts": purchases earn points, which make the shop's packs cheaper, a step at a time.

#include "activities/framework/GameActivity.h"
#include "activities/stores/pointdiscount/DiscountSeasonConfigModel.h"
#include "engine/core/OrderedMap.h"

namespace PointDiscountSeason {

using DiscountSteps = std::vector<DiscountSeasonConfigModel>;

class PointDiscountSeasonDataCom : public ActivityInfo {
public:
    ReactiveProperty<int32_t> CurPoint;
    OrderedMap<std::string, std::string> CurItemDiscountDic;       // by pack: the product that sets its price now
    OrderedMap<std::string, int32_t> ProductIdPointDic;            // points for a purchase of each product
    OrderedMap<std::string, DiscountSteps> ProductDiscountConfig;  // by the pack's own product

    void ParseFrom(const SFSObject& data) override;
};

class PointDiscountSeasonActivity : public GameActivity<PointDiscountSeasonDataCom> {
public:
    using GameActivity::GameActivity;

    void SendPointDiscountSeasonDiscountCmd(int32_t needPoint, const std::string& packId, Callback<> callback);
    std::string Rules() const;

    bool HearsBulbPush() const override { return false; }
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { Info.ParseFrom(element); }
    void OnAddPushCommandHandler() override;
    void OnExitState(EnumActivityState state) override;  // open pages show the packs' own prices again
    std::string GetTipStr() override;
};

}  // namespace PointDiscountSeason
