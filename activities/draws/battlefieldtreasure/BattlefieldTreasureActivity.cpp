/*
 * Keeps the state of the event and talks to the server about it. The info request and the sending
 * of his choice both end in OnData, which refills the model, sets the bulb and tells the page. If
 * he has no treasures yet, it goes on to ask for the pools, and OnPools carries his unsent picks
 * over to the new pool models. Claiming doesn't fill the model itself but leads to a new info
 * request.
 */
#include "activities/draws/battlefieldtreasure/BattlefieldTreasureActivity.h"

#include "activities/draws/battlefieldtreasure/ActivityBattlefieldTreasureView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"
#include "foundation/utils/extensions/TypeExtension.h"

namespace BattlefieldTreasure {

ACTIVITY_MAKER(BattlefieldTreasureActivity, ActivityBattlefieldTreasureView)

// ---- models ----

void BattlefieldTreasureDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("li_ra", DescPara1);
}

void BattlefieldTreasureStageModel::ParseFrom(const SFSObject& data) {
    data.Take("sta", Status).Take("st_gold", StGold).Take("st_yuan", StYuan).Take("n", Num);
}

void TreasureItemModel::ParseFrom(const SFSObject& data) {
    Picked = data.EnsureGetInt("picked") == 1;
    TreasureId = data.EnsureGetInt("ba_id");
    ItemPresenterInfo = RewardItemFactory::CreateRewardItem(data);
}

void TreasurePoolModel::ParseFrom(const SFSObject& data) {
    data.Take("la", LangKey).Take("id", Id).Take("po", ListItems);
    Num = TypeExtension::ToInt(data.EnsureGetUtfStringAnyway("n"));  // the server may send it as either type of text
}

// A chosen id is taken out before the limit is tested, so he can still swap in a full pool. With
// Num 2 and 5, 7 chosen, 9 is refused; 5 again leaves 7, and then 9 fits.
bool TreasurePoolModel::SelectTreasureItem(int32_t treasureId) {
    if (std::erase(ListSelectedTreasureItem, treasureId)) return true;
    if (Chosen() >= Num) return false;
    ListSelectedTreasureItem.push_back(treasureId);
    return true;
}

// Expects a pool with nothing selected: SelectTreasureItem toggles, so an id that both have
// selected would be dropped. Ids that this pool doesn't offer are left out, and its own Num still
// caps the number.
void TreasurePoolModel::SelectAsIn(const TreasurePoolModel& other) {
    for (const int32_t treasureId : other.ListSelectedTreasureItem)
        if (std::ranges::count(ListItems, treasureId, &TreasureItemModel::TreasureId) > 0)
            SelectTreasureItem(treasureId);
}

// A reply without pools leaves the list as it was, which OnPools has to allow for.
void BattlefieldTreasureInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("is_cr", IsCrossServer).Take("is_cn", IsCn).Take("cur_gold", CurGold).Take("cur_yuan", CurYuan);
    data.Take("stages", Stages).Take("my_item", ListMyItems).Take("pools", ListTreasurePools);
}

int32_t BattlefieldTreasureInfoModel::Claimable() const {
    return static_cast<int32_t>(
        std::ranges::count(Stages, BattlefieldTreasureStageModel::Reached, &BattlefieldTreasureStageModel::Status));
}

// ---- the event ----

std::string BattlefieldTreasureActivity::GetTipStr() {
    return Lang::GetString("New_accrual_recharg2", Info.DescPara1);  // "Choose {0} {0:treasure|treasures}..."
}

void BattlefieldTreasureActivity::OnAddPushCommandHandler() { AddNewsHandler("battlefield.treasure.push.bulb"); }

void BattlefieldTreasureActivity::HandlePurchase(GoldExchangeItem&, const SFSObject&) {
    // With the page closed nothing is asked; the page asks for itself when it opens.
    if (Page()) SendGetData();
}

// The pools are only needed until he has chosen, and have a request of their own.
void BattlefieldTreasureActivity::OnData(const SFSObject& reply) {
    Model.ParseFrom(reply);
    BoolNotify().SetValue(Model.Claimable() > 0);
    ModelChanged.OnNext();
    if (!Model.IsCrossServer && Model.ListMyItems.empty())
        Request("treasure.item.pool.get").Loading().Send({this, &BattlefieldTreasureActivity::OnPools});
}

// He may be choosing, as each delivered pack asks for the pools again: what he has chosen stays.
void BattlefieldTreasureActivity::OnPools(const SFSObject& reply) {
    // Holds on to the old models, since parsing puts new ones without picks in their place.
    const RefList<TreasurePoolModel> before = Model.ListTreasurePools;
    Model.ParseFrom(reply);
    for (const Ref<TreasurePoolModel>& pool : Model.ListTreasurePools) {
        const auto old = std::ranges::find(before, pool->Id, &TreasurePoolModel::Id);
        // A pool must not be matched with itself: SelectAsIn would take ids out of the very list
        // that it walks through.
        if (old == before.end() || *old == pool) continue;  // `*old == pool`: the reply had no pools
        pool->SelectAsIn(**old);
    }
    ModelChanged.OnNext();
}

void BattlefieldTreasureActivity::SendGetData() {
    Request("battlefield.treasure.info.get").Loading().Send({this, &BattlefieldTreasureActivity::OnData});
}

// Sends the pools as they stand, without a check of the counts; OnClickConfirm in the selection
// window has made sure that they are full.
void BattlefieldTreasureActivity::SendSelection() {
    SFSArray picks;
    for (const Ref<TreasurePoolModel>& pool : Model.ListTreasurePools) {
        SFSObject picked;
        picked.Put("id", pool->Id);
        picked.PutSFSArray("ids", pool->ListSelectedTreasureItem);
        picks.Add(picked);
    }
    Request("user.battlefield.treasure.put")
        .PutSFSArray("ut", picks)
        .Waiting()
        .Send({this, &BattlefieldTreasureActivity::OnData});
}

void BattlefieldTreasureActivity::SendGetReward() {
    Request("battlefield.treasure.reward.get")
        .Waiting()
        .Send(Rewarding("rwd", {this, &BattlefieldTreasureActivity::SendGetData}, EnumRewardAlertType::ShowRewardList));
}

}  // namespace BattlefieldTreasure
