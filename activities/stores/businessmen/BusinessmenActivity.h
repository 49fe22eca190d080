#pragma once
// "Trader": one comes to the city and sells for some hours on each day of the event, for resources and other
// currencies. The player can have the goods replaced a few times.

#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/GameActivity.h"

namespace Businessmen {

struct BusinessmenGoodModel : StoreGoods, ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    std::string LimitText() const override;

    SFSObject Told;          // all that the server has sent: the next reply may leave it out
    int32_t Discount = 0;    // percent off; CurrentPrice already counts it
    EnumRewardType SType{};  // the currency: a basic resource, gold or toy points
    std::string SId;         // the currency's id
};

struct BusinessmenGroup : ISFSModel {
    void ParseFrom(const SFSObject& data) override;  // keeps what the data lack of the goods at the same place

    int32_t Type = 0;  // 1 resources, 2 speed-ups, 3 a sale, 4 others
    RefList<BusinessmenGoodModel> Goods;
};

class BusinessmenActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    int64_t Et = 0, EndTime = 0;  // world seconds: when the trader leaves today, and when the event ends
    int32_t Rg = 0;               // price in gold for replacing the goods; below 1: free
    int32_t Rlt = 0, Rmt = 0;     // how often the player may still replace them, and in all
    int32_t UnlockLv = 0;         // level of the main building needed
    bool Switch = false;          // "not_open", as the server last sent it
    RefList<BusinessmenGroup> GoodList;
    bool HasOpenView = false;  // the player has looked at the goods of this visit, since the login
    Subject<> Changed;

    void ShowView();
    void SendGetDataCmd();
    void SendRefreshCmd();
    void SendBuyCommand(const StoreGoods& good, Callback<bool> onDone);

    bool CanShow() override;

private:
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    Callback<SFSObject> OnRegisterPushInitExtDataHandler() override;
    void OnAllSystemInitEnd() override;
    void ParseInit(const SFSObject& data);
    void ParseFrom(const SFSObject& carriage);
    void TakeGoods(const SFSArray& groups);
    void MarkAsBought(const std::string& id);
    void OnPush(const SFSObject& carriage);

    bool mHasBuilding = false;  // the login's data mention the trader; otherwise pushes don't count
};

}  // namespace Businessmen
