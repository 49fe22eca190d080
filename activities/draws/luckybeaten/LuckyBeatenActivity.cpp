#include "activities/draws/luckybeaten/LuckyBeatenActivity.h"

#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/draws/luckybeaten/LuckyBeatenView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/types/ItemIds.h"
#include "engine/text/Parse.h"
#include "ui/alerts/ToastOf.h"

namespace LuckyBeaten {

ACTIVITY_MAKER(ActivityLuckBeatenMain, ActivityLuckyBeaten)

namespace {

// The packs that the shop offers when he lacks an item: each hammer has its own, and other items are in all of them.
PackOffers::ShowPacks PacksWith(int32_t itemId) {
    using enum EnumIAPResType;
    switch (itemId) {
        case ItemIds::WoodenHammer: return PackOffers::Those(WoodenHammer);
        case ItemIds::IronHammer: return PackOffers::Those(IronHammer);
        case ItemIds::GoldenHammer: return PackOffers::Those(GoldHammer);
        default: return PackOffers::Those(std::vector{WoodenHammer, IronHammer, GoldHammer});
    }
}

}  // namespace

void LuckyBeatenHammerModel::ParseFrom(const SFSObject& data) {
    data.Take("id", HammerId).Take("score", GetScore);
    const auto costs = ParsePairs(data.EnsureGetUtfString("cost"));
    if (costs.size() != 1) return;
    const auto& [itemId, count] = costs.front();
    Cost = {.ItemId = itemId, .Count = count, .Packs = PacksWith(itemId)};
}

void LuckyBeatenRwdModel::ParseFrom(const SFSObject& data) {
    data.Read("t_id", BeatenRwdIndex);
    BeatenRwdData = RewardItemFactory::CreateRewardItem(data);
}

std::string ActivityLuckBeatenMain::FormatScores(const std::string& key) const {
    int32_t scores[3] = {};
    for (size_t i = 0; i < std::min(std::size(scores), HammerList.size()); ++i) scores[i] = HammerList[i]->GetScore;
    return Lang::GetString(key, scores[0], scores[1], scores[2]);
}

std::string ActivityLuckBeatenMain::GetTipStr() {
    // "Aim at a prize and strike. You win it, or another one. The better..."
    // Until the server has told the hammers, the text keeps its placeholders.
    return HammerList.empty() ? Lang::GetString("luckybeaten_10") : FormatScores("luckybeaten_10");
}

// It lights only above a hammer's price. At the price itself, that hammer's own dot on the page does.
void ActivityLuckBeatenMain::RefreshRedPoint() {
    BoolNotify().SetValue(std::ranges::any_of(HammerList, [](const Ref<LuckyBeatenHammerModel>& hammer) {
        const Ptr<ItemInfo> item = hammer->Cost.Item();
        return item && item->Count.Value() > hammer->Cost.Count;
    }));
}

// ---- requests ----

void ActivityLuckBeatenMain::GetLuckyBeatenPanelData(Callback<> onDone) {
    const auto onPanel = [this, onDone](const SFSObject& reply) {
        reply.Take("hammer", HammerList).Take("ra", BeatenPoolList).Take("last_select", CurSelectBeatenRwdIndex);
        reply.Take("faq_id", Info.FaQ_Id);
        RefreshRedPoint();
        onDone();
    };
    Request("thumping.panel").Loading().Send({this, onPanel});
}

void ActivityLuckBeatenMain::SendLuckyBeatenExecuteCommand(const LuckyBeatenHammerModel& hammer, Callback<> onDone) {
    const auto onStruck = [this, id = hammer.HammerId, onDone](const SFSObject& reply) {
        TakeStrike(reply, id);
        RefreshRedPoint();
        onDone();
    };
    Request("thumping.select")
        .PutUtfString("id", hammer.HammerId)
        .PutInt("t_id", CurSelectBeatenRwdIndex)
        .Waiting()
        .Send({this, onStruck});
}

void ActivityLuckBeatenMain::TakeStrike(const SFSObject& data, const std::string& hammerId) {
    using enum LuckyRewardMessage::MesseageType;
    constexpr double secondsUntilTheHit = 0.5;
    const bool isBig = data.EnsureGetInt("big") == 1;
    const int32_t score = data.EnsureGetInt("score");
    if (const SFSObject paid = data.GetSFSObject("item_info")) Bag().UpdateItemCount(paid);
    const SFSArray won = data.GetSFSArray("ra");
    const bool hasHit = isBig || won;  // a strike may bring only points: then the list is empty
    const ItemPresenterInfoList rewards =
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(won, EnumRewardAlertType::None);
    if (hasHit) Struck.OnNext({isBig ? Big : Normal, hammerId});
    data.Take("last_select", CurSelectBeatenRwdIndex);  // only now: the hammer falls on the prize that he aimed at
    if (!hasHit) return;
    const auto show = [isBig, score, rewards] {
        if (isBig) return ActivityLuckyBeatenBigRewardView::Open(rewards, score);
        ToastOf("luckybeaten_04", score);  // "You score {0:N0}..."
        Systems().Item()->GetRewardController().HandleMyRewardAlert(rewards, EnumRewardAlertType::FlyAnimation);
    };
    TellWhenPlayed(*this, secondsUntilTheHit, rewards, show);
}

void ActivityLuckBeatenMain::GetLuckyBeatenScorePanelData(Callback<SFSObject> onDone) {
    Request("thumping.score.panel").Loading().Send(onDone);
}

}  // namespace LuckyBeaten
