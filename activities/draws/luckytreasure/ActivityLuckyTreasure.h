#pragma once
// "Lucky Treasure": draws that are paid with maps, and achievements for which he chooses one of their rewards himself.

#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "config/types/ItemIds.h"

namespace LuckyTreasure {

struct LuckyTreasureAchivementSelectRwdModel : ISFSModel {
    int32_t Id = 0;
    Ref<ItemPresenterInfo> Rwd;
    bool IsSelect = false;

    void ParseFrom(const SFSObject& data) override;
};

struct LuckyTreasureAchivementModel : ISFSModel {
    enum EnumStatus : int32_t { CanReceive = 0, Running = 1, Received = 2 };

    std::string Id;
    int32_t Progress = 0, Target = 0;
    EnumStatus Status = Running;
    ItemPresenterInfoList Rwd;
    RefList<LuckyTreasureAchivementSelectRwdModel> SelectPool;

    void ParseFrom(const SFSObject& data) override;
    Ref<ItemPresenterInfo> GetSelectedRwd() const;  // none before he has chosen
};

struct LuckyTreasureDraw {
    int32_t Id = 0;
    // Draws cost treasure maps. The server tells their item; until then a relocator stands in.
    ItemPrice Price{.ItemId = ItemIds::RandomRelocator, .Count = 1, .Pattern = "{1}/{0}"};
};

struct LuckyTreasureViewModel {
    LuckyTreasureDraw Once, Ten;
    ItemPresenterInfoList RwdPool;
    RefList<LuckyTreasureAchivementModel> Achivements;  // claimable ones first, claimed ones last

    void ParseFrom(const SFSObject& data);
    void SortAchivement();
    Ptr<LuckyTreasureAchivementModel> Find(const std::string& achivementId) const;
};

class ActivityLuckyTreasure : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    LuckyTreasureViewModel ViewModel;
    Subject<> RefreshLuckyTreasureAchivementList;  // their states have changed

    void GetViewData(Callback<> callback);                             // requests ViewModel
    void Lottery(const LuckyTreasureDraw& draw, Callback<> callback);  // draws, then requests ViewModel
    // His choice for an achievement, which is claimed by GetAchivementRwd.
    void SelectRwd(const std::string& achivementId, int32_t rwdId, Callback<> callback);
    void GetAchivementRwd(const std::string& achivementId);  // claims it

    bool CanLottery() const;
    bool CanReceiveAchivement() const;

    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
    std::string GetTipStr() override;

private:
    void RefreshRedPoint();
};

}  // namespace LuckyTreasure
