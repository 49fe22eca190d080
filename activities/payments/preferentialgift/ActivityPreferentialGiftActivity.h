#pragma once
// "Special Store": a few packs out of a large pool. Others are drawn at set times, or at once: so often for nothing,
// and then for gold.

#include "activities/framework/GameActivity.h"

namespace PreferentialGift {

struct ActivityPreferentialGiftModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0;
    std::string IapId;     // the pack
    int32_t LeftTime = 0;  // purchases; in the pool a negative number is no limit
    bool IsSpecial = false;
};

struct ActivityPreferentialGiftProvider : ISFSModel {
    void ParseFrom(const SFSObject& data) override;  // the present set
    void ParseAllGifts(const SFSObject& data);

    int64_t RefreshStamp = 0;  // world seconds: others are drawn then
    int32_t RefreshGoldCost = 0;
    int32_t FreeTime = 0;  // draws for nothing
    RefList<ActivityPreferentialGiftModel> ModelList, AllModelList;
};

class ActivityPreferentialGiftActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<ActivityPreferentialGiftProvider> Provider = Make<ActivityPreferentialGiftProvider>();
    Subject<> GiftsChanged;

    void SendGetAllGiftCmd(Callback<> callBack);
    void SendGetGiftCmd() { Ask(Fetch("get.preferential.gift")); }
    void SendRefreshGiftCmd() { Ask(Request("preferential.gift.refresh").Waiting()); }

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    std::string GetTipStr() override;
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void Ask(Command request);
};

}  // namespace PreferentialGift
