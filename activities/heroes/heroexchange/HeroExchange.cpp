/*
 * Runs two kinds of hero exchange with the server: the direct replacement removes the old hero and
 * adds a new one, while the rebirth changes the kind of the same hero in place. Both parse replies
 * into DataList, where ModelOf finds the row for a hero by his kind. Each sends its exchange with
 * a handler that updates heroes, items and rows, raises Exchanged and at last Changed. A rebirth
 * raises Exchanged only if the hero and his row were found.
 */
#include "activities/heroes/heroexchange/HeroExchange.h"

#include "activities/heroes/heroexchange/ActivityHeroDirectReplaceView.h"
#include "activities/heroes/heroexchange/ActivityHeroUpgradeQualityView.h"
#include "activities/heroes/herotraining/HeroSpecialTrain.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"

namespace HeroExchange {

ACTIVITY_MAKER(ActivityHeroDirectReplaceActivity, ActivityHeroDirectReplaceView)
ACTIVITY_MAKER(ActivityHeroUpgradeQualityActivity, ActivityHeroUpgradeQualityView)

void HeroExchangeActivity::FetchInfo(const char* command, bool isPageWaiting) {
    // The rows are parsed before Changed is raised, so that listeners find the new ones.
    const auto onInfo = [this](const SFSObject& reply) {
        ParseFrom(reply);
        Changed.OnNext();
    };
    Command request = Request(command);
    if (isPageWaiting) request.Loading();
    request.Send({this, onInfo});
}

// Of several rows for one kind the last one counts.
Ptr<const ActivityHeroDirectReplaceModel> HeroExchangeActivity::ModelOf(const HeroCardInfo& hero) const {
    // The search runs from the end, so with rows for the kinds 5, 7 and 5 it finds the third for
    // kind 5. The result points into DataList and must not be kept across the next parsing.
    const auto model =
        std::ranges::find(DataList.rbegin(), DataList.rend(), hero.Id, &ActivityHeroDirectReplaceModel::OldHeroId);
    return model == DataList.rend() ? nullptr : &*model;
}

// ---- the direct replacement ----

// "Give a hero away, and get the one who stands beside him. The new..."
std::string ActivityHeroDirectReplaceActivity::GetTipStr() { return Lang::GetString("Hero_exchange_5"); }

void ActivityHeroDirectReplaceActivity::ParseFrom(const SFSObject& data) {
    const SFSArray heroes = data.GetSFSArray("heros");
    // A reply without the list leaves the earlier rows in place.
    if (!heroes) return;
    DataList.clear();
    for (const SFSObject& row : heroes.Objects()) {
        ActivityHeroDirectReplaceModel& model = DataList.emplace_back();
        row.Take("id", model.Id).Take("old_hero", model.OldHeroId).Take("new_hero", model.NewHeroId);
        row.Take("r_num", model.ExchangeNum).Take("a_num", model.ExchangeLimitNum);
        for (const SFSObject& item : row.GetSFSArray("items").Objects())  // there is only one
            item.Take("item_id", model.Price.ItemId).Take("count", model.Price.Count);
    }
}

void ActivityHeroDirectReplaceActivity::SendGetInfoCmd(bool isPageWaiting) {
    FetchInfo("get.hero.directed.replace", isPageWaiting);
}

// The reply handler gets its own copy of the uuid: it needs it to remove the hero, and the
// caller's string may be gone by then.
void ActivityHeroDirectReplaceActivity::SendExchangeCmd(const std::string& id, const std::string& uuid) {
    Request("hero.directed.replace")
        .PutInt("id", NumberOrZero(id))  // the server wants a number here, and a text for a rebirth
        .PutUtfString("uuid", uuid)
        .Waiting()
        .Send({this, [this, uuid](const SFSObject& reply) { OnExchanged(uuid, reply); }});
}

void ActivityHeroDirectReplaceActivity::OnExchanged(const std::string& uuid, const SFSObject& reply) {
    HeroListMgr& heroes = OwnHeroes();
    heroes.RemoveHero(uuid);
    // The reply may bring the new rows along. If it doesn't, they are requested without the
    // loading display, and Changed is raised once more when they come.
    if (const SFSObject panel = reply.GetSFSObject("heros"))
        ParseFrom(panel);  // its list is called "heros", too
    else
        SendGetInfoCmd(/*isPageWaiting=*/false);
    for (const SFSObject& item : reply.GetSFSArray("items").Objects())
        Bag().UpdateItemCount(item.EnsureGetInt("id"), item.EnsureGetInt("count"));
    const SFSObject data = reply.GetSFSObject("hero");
    // Rows requests aside, the old hero and the items are already up to date here. Listeners must
    // be ready for null.
    Exchanged.OnNext(data ? heroes.AddHero(data, /*isNewGotHero=*/true) : nullptr);
    if (const SFSArray returned = reply.GetSFSArray("a_s_f")) ShowReturnedItems(returned);
    Changed.OnNext();
}

// ---- the rebirth ----

bool ActivityHeroUpgradeQualityActivity::CanShow() {
    using namespace HeroTraining;
    return !HeroSpecialTrainActivity::HasTab(&ActivityHeroSpecialTrainCom::QualityUpOpen) && GameActivity::CanShow();
}

std::string ActivityHeroUpgradeQualityActivity::GetTipStr() {
    return Lang::GetString("hero_rebirth_description", Times);
}

// A reply may name only some of the kinds: the others can still be reborn.
void ActivityHeroUpgradeQualityActivity::ParseKinds(const SFSArray& kinds) {
    // The exchange empties DataList but keeps the old rows at hand. The rows of this reply come
    // first, then the earlier ones whose kind it lacks: rows for 5 and 7, followed by a reply that
    // names only 7, give 7 and then 5, with 5 no longer in the pool.
    const std::vector<ActivityHeroDirectReplaceModel> earlier = std::exchange(DataList, {});
    for (const SFSObject& kind : kinds.Objects())
        DataList.push_back({.Id = kind.EnsureGetUtfString("id"),
                            .OldHeroId = kind.EnsureGetUtfStringAsInt("bid", 0),
                            .NewHeroId = kind.EnsureGetUtfStringAsInt("aid", 0)});
    for (const ActivityHeroDirectReplaceModel& model : earlier)
        if (std::ranges::count(DataList, model.OldHeroId, &ActivityHeroDirectReplaceModel::OldHeroId) == 0)
            DataList.emplace_back(model).IsInPool = false;
}

// Price and limit are the same for all heroes.
void ActivityHeroUpgradeQualityActivity::ParseFrom(const SFSObject& data) {
    data.Take("cn", Times).Take("ccn", mUsedTimes).Take("gid", mItemId).Take("ugn", mItemCount);
    if (const SFSArray kinds = data.GetSFSArray("da")) ParseKinds(kinds);
    // This needs the item id read above, and has to come before IsHeld below, so that the notice
    // goes by the new count.
    if (data.ContainsKey("hgn")) Bag().UpdateItemCount(mItemId, data.EnsureGetInt("hgn"));
    const ItemPrice price{
        .ItemId = mItemId, .Count = mItemCount, .Packs = PackOffers::Those(EnumIAPResType::QualityConsume)};
    // Has to follow ParseKinds, whose new rows have no price or limit yet. Rows kept from earlier
    // replies get the current values as well.
    for (ActivityHeroDirectReplaceModel& model : DataList) {
        model.Price = price;
        // With Times at 0 the limit becomes 1 and the number left 0, so IsUsedUp is true.
        model.ExchangeLimitNum = std::max(Times, 1);  // less would mean no limit
        model.ExchangeNum = Times - mUsedTimes;
    }
    // The notice is on while a rebirth is left and its price can be paid.
    BoolNotify().SetValue(mUsedTimes < Times && price.IsHeld());
}

void ActivityHeroUpgradeQualityActivity::SendGetInfoCmd(bool isPageWaiting) {
    FetchInfo("get.officers.rebirth.info", isPageWaiting);
}

void ActivityHeroUpgradeQualityActivity::SendExchangeCmd(const std::string& id, const std::string& uuid) {
    Request("execute.officers.rebirth")
        .PutUtfString("id", id)
        .PutUtfString("uuid", uuid)
        .Waiting()
        .Send({this, [this, uuid](const SFSObject& reply) { OnReborn(uuid, reply); }});
}

void ActivityHeroUpgradeQualityActivity::OnReborn(const std::string& uuid, const SFSObject& reply) {
    const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid);
    // Only the number is kept, because the pointer from ModelOf may not survive the parsing. 0
    // means that the hero or his row wasn't found.
    const int32_t newKind = hero && ModelOf(*hero) ? ModelOf(*hero)->NewHeroId : 0;
    ParseFrom(reply);  // may replace the row that was just read
    // A kind above 0 also proves that `hero` isn't null. He is changed and refreshed before
    // Exchanged, so that listeners get him in his new form.
    if (newKind > 0) {
        hero->SetSpecId_Force(newKind);
        OwnHeroes().RefreshHero(hero);
        Exchanged.OnNext(hero);
    }
    if (const SFSArray returned = reply.GetSFSArray("a_s_f")) {
        // The skills are forgotten only when the reply returns items. Here `hero` can still be
        // null, so he is checked again.
        if (hero) hero->ForgetAwakeSkills();
        ShowReturnedItems(returned);
    }
    // Raised even if no hero was found, since the parsing may have changed the rows, the price or
    // the rebirths left.
    Changed.OnNext();
}

}  // namespace HeroExchange
