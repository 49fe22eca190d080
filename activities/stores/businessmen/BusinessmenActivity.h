#pragma once
// "Trader", the travelling merchant: on each day of his event he sells for some hours, for whatever one has. What he
// offers can be changed a few times.

#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/GameActivity.h"

namespace Businessmen {

struct BusinessmenGoodModel : StoreGoods, ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    SFSObject Told;
    int32_t Discount = 0;    // in percent
    EnumRewardType SType{};  // what it is paid with: a basic resource, gold or toy points
};

struct BusinessmenGroup : ISFSModel {
    void ParseFrom(const SFSObject& data) override;  // what isn't told anew of the goods at a place stays

    int32_t Type = 0;
    RefList<BusinessmenGoodModel> Goods;
};

class BusinessmenActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    int64_t Et = 0, EndTime = 0;  // when he leaves for this time, and for good
    int32_t Rg = 0;               // gold for other goods; below 1: they are free
    int32_t Rlt = 0, Rmt = 0;     // how often he may still change them, and in all
    int32_t UnlockLv = 0;         // of the main building
    RefList<BusinessmenGroup> GoodList;
    bool HasOpenView = false;  // since the login
    Subject<> Changed;

    void ShowView();
    void SendGetDataCmd();
    void SendRefreshCmd();
    void SendBuyCommand(const StoreGoods& good, Callback<bool> done);

    bool CanShow() override;

private:
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    Callback<SFSObject> OnRegisterPushInitExtDataHandler() override;
    void OnAllSystemInitEnd() override;
    void ParseInit(const SFSObject& data);
    void ParseFrom(const SFSObject& carriage);
    void TakeGoods(const SFSArray& groups);
    void OnPush(const SFSObject& carriage);

    bool mShowBuild = false;  // the login has told of him
};

}  // namespace Businessmen
