/*
 * Sends the requests of the two events that raise a hero's stars or skill rank, and turns the
 * replies into state that a page can read. A reply first updates the event's model, the bag and
 * the player's own hero list, and only then do the subjects Changed, Raised and Failed tell
 * listeners. So a listener can read the models directly when it is called. The star event also
 * keeps its login data in Info, apart from the Provider that replies fill.
 */
#include "activities/heroes/herotraining/HeroTrainings.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/herotraining/ActivityHeroEvolveView.h"
#include "activities/heroes/herotraining/ActivitySkillTrainingView.h"
#include "activities/heroes/herotraining/HeroSpecialTrain.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/core/Sort.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"

namespace HeroTraining {

ACTIVITY_MAKER(ActivityHeroEvolveActivity, ActivityHeroEvolveView)
ACTIVITY_MAKER(ActivitySkillTraining, ActivitySkillTrainingView)

void HeroLevelUpInfoModel::ParseFrom(const SFSObject& data) {
    // Until a first reply both CurNum and MaxNum are 0, and IsUsedUp() needs MaxNum above 0, so an
    // event that was not asked yet doesn't count as used up.
    data.Take("id", ItemId).Take("n", Cost).Take("c", CurNum).Take("a", MaxNum).Take("al", TotalExp);
}

// Listeners get the hero that the list returns, not a separate copy parsed from the reply. Without
// hero data, or if the list returns none, Raised stays silent.
void HeroRaising::TakeRaised(const SFSObject& reply) {
    const SFSObject data = reply.GetSFSObject("hero");
    if (const Ptr<HeroCardInfo> hero = data ? OwnHeroes().UpdateHeroInfo(data) : nullptr) Raised.OnNext(hero);
}

// ---- his star ----

void ActivityHeroEvolveCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("costnum", ItemCost).Take("itemid", ItemId).Take("evolveCurNum", CurNum);
}

void ActivityHeroEvolveActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    // The answer depends on the bag as well as on this event's counts, so it is worked out again
    // on each tick instead of after replies only.
    AddSecondTickJob({this, [this](int64_t) { BoolNotify().SetValue(IsShowTips()); }});
}

// The login's data decide; a later reply can only add that no star is left.
bool ActivityHeroEvolveActivity::IsShowTips() const {
    const ItemPrice price{.ItemId = Info.ItemId, .Count = Info.ItemCost};
    // TakeReply() leaves Info.CurNum as it is, hence the second check: with Info.CurNum 1 and a
    // reply that says 0 of 5, IsUsedUp() is true and the hint goes off.
    return Info.ItemId > 0 && Info.CurNum > 0 && !Provider.IsUsedUp() && price.IsHeld();
}

bool ActivityHeroEvolveActivity::CanShow() {
    return !HeroSpecialTrainActivity::HasTab(&ActivityHeroSpecialTrainCom::StarUpOpen) && GameActivity::CanShow();
}

std::string ActivityHeroEvolveActivity::GetTipStr() {
    return Lang::GetString("hero_star_up_description", Provider.MaxNum);
}

void ActivityHeroEvolveActivity::TakeReply(const SFSObject& reply) {
    Provider.ParseFrom(reply);
    // The item part is read only for its count; the id comes from Provider, which therefore has to
    // be parsed first.
    if (const SFSObject item = reply.GetSFSObject("item"))
        Bag().UpdateItemCount(Provider.ItemId, item.EnsureGetInt("item_count"));
    Changed.OnNext();
}

void ActivityHeroEvolveActivity::SendEvolveInfoCmd() {
    Request("hero_upgrade_info").Loading().Send({this, &ActivityHeroEvolveActivity::TakeReply});
}

void ActivityHeroEvolveActivity::SendEvolveUpstarCmd(const std::string& uuid) {
    const auto onRaised = [this](const SFSObject& reply) {
        // The remaining count and the bag are up to date before Raised is announced. A reply
        // without a hero still ends in Changed.
        TakeReply(reply);
        TakeRaised(reply);
    };
    Request("up_hero_star").PutUtfString("hid", uuid).Waiting().Send({this, onRaised});
}

// ---- the rank of his skills ----

void ActivitySkillTrainingPanelModel::ParseFrom(const SFSObject& data) {
    data.Read("times", Times).Read("max_times", MaxTimes);
    ConsumeItem = data.EnsureGetUtfStringAsInt("consume_item", 0);
    // The panel can be requested repeatedly, and the loops below append, so old rows would
    // otherwise pile up.
    SpecHeroList.clear();
    UpgradeDatas.clear();
    for (const SFSObject& kind : data.GetSFSArray("hero").Objects())
        SpecHeroList.push_back({kind.EnsureGetUtfStringAsInt("spec_id", 0), kind.EnsureGetUtfString("piece_id")});
    for (const SFSObject& row : data.GetSFSArray("rank").Objects())
        UpgradeDatas.push_back({row.EnsureGetInt("level"), row.EnsureGetInt("count"), row.EnsureGetInt("prob")});
    // GetCountUpgrade() searches row by row and needs no order; the sorting makes GetTipStr() list
    // the ranks upwards.
    SortByKey(UpgradeDatas, [](const UpgradeData& row) { return row.Level; });
}

Ptr<const ActivitySkillTrainingPanelModel::UpgradeData> ActivitySkillTrainingPanelModel::GetCountUpgrade(
    const HeroCardInfo& hero) const {
    // Rows are keyed by the rank to reach: a hero of rank 2 uses the row with Level 3. Null means
    // that no such row exists. The result points into UpgradeDatas, so it must not be kept across
    // ParseFrom().
    const auto row = std::ranges::find(UpgradeDatas, hero.RankLevel() + 1, &UpgradeData::Level);
    return row == UpgradeDatas.end() ? nullptr : &*row;
}

std::string ActivitySkillTraining::GetTipStr() {
    std::string tip = Lang::GetString("jinengtexun_2");  // "A drill can raise a hero by a whole rank..."
    // a line for each rank: its chance, and the books needed
    for (const ActivitySkillTrainingPanelModel::UpgradeData& row : PanelModel.UpgradeDatas)
        tip += Lang::GetString("jinengtexun_12", row.Level, Format("{0}%", row.Probability), row.ConsumeCount);
    return tip;
}

void ActivitySkillTraining::CmdGetPanelData() {
    const auto onPanel = [this](const SFSObject& reply) {
        PanelModel.ParseFrom(reply);
        Changed.OnNext();
    };
    Request("hero.special.rank.train.open").Loading().Send({this, onPanel});
}

void ActivitySkillTraining::CmdUpgrade(const HeroCardInfo& hero) {
    Request("hero.special.rank.train.up")
        .PutUtfString("uuid", hero.UUID)
        .Waiting()
        .Send({this, &ActivitySkillTraining::OnTrained});
}

void ActivitySkillTraining::OnTrained(const SFSObject& reply) {
    HeroListMgr& heroes = OwnHeroes();
    if (const SFSObject item = reply.GetSFSObject("item"))
        Bag().UpdateItemCount(item.EnsureGetUtfStringAsInt("itemId", 0), item.EnsureGetInt("count"));
    // This is the number IsUsedUp() compares: with MaxTimes 5, a reply that moves Times from 4 to
    // 5 uses the event up.
    reply.Take("times", PanelModel.Times);
    const SFSObject trained = reply.GetSFSObject("hero"), comfort = reply.GetSFSObject("piece");
    const Ref<HeroCardInfo> hero = trained ? heroes.UpdateHeroInfo(trained) : nullptr;
    Ref<HeroCardInfo> newHero;
    if (comfort) {  // the page shows him after it has explained why he comes
        newHero = HeroListMgr::Parse2Hero(comfort);
        heroes.AddHero(newHero, /*isNewGotHero=*/true, /*isBatchAdd=*/true);
    }
    const bool isWon = reply.EnsureGetBool("win");
    if (isWon && hero) return Raised.OnNext(hero);  // Changed would show the new values before they are animated
    // Reached after a failure, and also after a win without hero data, which then only refreshes.
    // On a failure Changed comes before Failed.
    Changed.OnNext();
    if (!isWon) Failed.OnNext(hero, newHero);
}

}  // namespace HeroTraining
