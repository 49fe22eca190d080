#pragma once
// "Special Store": a few packs from a large pool. They are replaced at set times, or when he draws others: a few times
// for free, and then for gold.

#include "activities/framework/GameActivity.h"

namespace PreferentialGift {

struct ActivityPreferentialGiftModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0;
    std::string IapId;       // the pack
    int32_t LeftTime = 0;    // purchases left; in the pool, a negative number means no limit
    bool IsSpecial = false;  // its picture shines
};

struct ActivityPreferentialGiftProvider : ISFSModel {
    void ParseFrom(const SFSObject& data) override;  // the current set
    void ParseAllGifts(const SFSObject& data);

    int64_t RefreshStamp = 0;  // world seconds, rounded down: when they are replaced
    int32_t RefreshGoldCost = 0;
    int32_t FreeTime = 0;  // free draws
    RefList<ActivityPreferentialGiftModel> ModelList, AllModelList;
};

class ActivityPreferentialGiftActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<ActivityPreferentialGiftProvider> Provider = Make<ActivityPreferentialGiftProvider>();
    Subject<> GiftsChanged;

    void SendGetAllGiftCmd(Callback<> onDone);                                           // requests the whole pool
    void SendGetGiftCmd() { SendAndParse(Request("get.preferential.gift").Loading()); }  // requests the current set
    void SendRefreshGiftCmd() { SendAndParse(Request("preferential.gift.refresh").Waiting()); }  // draws others

    std::string GetTipStr() override;
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void SendAndParse(Command request);
};

}  // namespace PreferentialGift
