#pragma once
// "Lone Wolves", the war of single players: during its hours he waits until the server has enough players for a
// battlefield (see SinglePVPDataProvider). The points that he earns there buy goods here.

#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/GameActivity.h"
#include "config/types/ItemIds.h"

namespace SinglePvp {

struct SinglePVPStage {  // in which he may look for a match: world seconds
    int64_t StartTime = 0, EndTime = 0;

    static SinglePVPStage InitByTimeStr(std::string_view time);  // "from#to" in milliseconds
};

struct SinglePVPRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Rank1 = 0, Rank2 = 0;   // the first and the last rank that get it
    int32_t AddPoint = 0;           // points for the event's shop
    ItemPresenterInfoList RwdList;  // the points first
};

struct SinglePVPShopModel : StoreGoods {
    int32_t mDiscount = 0;  // percent, as sent; the page shows both prices
};

class ActivitySinglePVP : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    std::vector<SinglePVPStage> Stages;
    RefList<SinglePVPRankModel> RankList;
    int32_t ExchangeItemId = ItemIds::RandomRelocator;  // counts his points; each reply with prices in them names it
    RefList<SinglePVPShopModel> ShopList;
    int64_t PointCount = 0, MaxPoint = 0;  // that he has earned this week, and can earn
    int32_t MaxPlayerNum = 0;              // of a match
    bool HasTroops = false;                // a team is saved
    Subject<> ViewDataChanged, ShopChanged;

    bool InTimeWindow() const;
    void GetViewData();  // requests all but the shop
    void GetShopData();  // requests ShopList
    void SingleShopExchange(const StoreGoods& goods, int32_t count, Callback<bool> onDone);

    // ---- a match ----
    void RequestMatch(Callback<> onQueued);  // then he waits in a window of its own
    // While he still waits for other players. `onEnd` is also called if it is refused or not answered.
    void CancelMatch(Callback<SFSObject> onCancelled, Callback<> onEnd);
    void RegistMatchPush();  // from now on, a match takes him to its battlefield
    void UnRegistMatchPush() { mMatchHandler.Dispose(); }
    static void CrossBattlefield(int32_t serverId = 0);  // to the battlefield, or home again
    static void OnTeamSaved();                           // he has saved a team

    std::string GetTipStr() override;

private:
    void ParseViewData(const SFSObject& data);
    void ParseTeam(const SFSObject& troops);
    void ParseShopData(const SFSObject& data);
    bool TakePointItem(const SFSObject& data);  // false if our tables lack it: nothing can be shown in such points

    SerialDisposable mMatchHandler;
};

}  // namespace SinglePvp
