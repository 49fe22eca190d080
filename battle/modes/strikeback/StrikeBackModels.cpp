/*
 * Turns the server's replies into the structs that the strike-back views draw. The stores and
 * rankings replace their old rows when they are parsed, whereas a later page of the players'
 * ranking is added to the rows already there. His own rank is picked out of the rows as they are
 * read, and his score then decides which reward model is shown for him.
 */
#include "battle/modes/strikeback/StrikeBackModels.h"

#include "activities/common/ranks/RTSActivityBossRankData.h"
#include "alliance/core/AllianceModel.h"
#include "app/KelSystemManager.h"
#include "city/items/views/ItemViewParts.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"

void StrikeBackLevelData::Parse(const SFSObject& data) {
    GameLevelData = Make<RTSDynamicGameLevelData>();
    GameLevelData->Parse(data);
    data.Take("sweep", Sweep).Take("max", max);
}

HeroCards ParseStrangeHeroes(const SFSArray& heroes) {
    HeroCards cards;
    for (const SFSObject& hero : heroes.Objects())
        cards.push_back(HeroCardInfo::Parse(hero, EnumHeroDataSource::Others));
    return cards;
}

// Used on a record that may already be filled: fields are taken over if they came, but BorrowHero
// is replaced in any case, so a reply without "heroes" leaves it empty.
void StrikeBackRequestData::Parse(const SFSObject& data) {
    data.Take("name", Name).Take("power", Power).Take("uid", Uid).Take("pic", Pic).Take("picVer", PicVer);
    data.Take("status", Status).Take("online", Online);
    if (const SFSValue offlineTime = data.GetData("offLineTime"))
        OffLineTime = std::max<int64_t>(offlineTime.ToLong() / DateTime::Second, 0);
    BorrowHero = ParseStrangeHeroes(data.GetData("heroes").Elements());
}

void StrikeBackTrialData::Parse(const SFSObject& data) {
    data.Take("can_trial", CanUseUpHero).Take("trial_hour", UpHerosTime);
    // Unlike the lent heroes above, these are kept if the reply doesn't mention them.
    if (const SFSValue heroes = data.GetData("trial_heroes")) TrialHeroes = ParseStrangeHeroes(heroes.Elements());
}

// ---- stores ----

namespace {

struct StrikeBackGoods : StoreGoods {
    std::string LimitText() const override {
        // An item without a maximum has no limit, and so no text.
        return MaxBuyCount > 0 ? ItemViews::LimitText(HasBuyCount, MaxBuyCount) : "";
    }
};

}  // namespace

void StrikeBackStoreData::Parse(const SFSObject& data) {
    Datas.clear();
    Coin = data.EnsureGetLong("point");
    for (const SFSObject& each : data.GetData("store_info").Elements().Objects()) {
        StoreGoods& goods = *Datas.emplace_back(Make<StrikeBackGoods>());
        goods.ConfigId = std::to_string(each.EnsureGetInt("id"));
        // The id serves twice: as the ConfigId that is sent back when he buys, and as the id of
        // the reward that is shown.
        goods.ItemPresenterInfo = RewardItemFactory::CreateRewardItem(
            static_cast<EnumRewardType>(each.EnsureGetInt("type")), 0, goods.ConfigId);
        goods.CurrentPrice = each.EnsureGetInt("price");
        // An item without "max" is unlimited and keeps the counts it was made with; the fields
        // above must be read before this skips the rest.
        if (!each.ContainsKey("max")) continue;
        goods.MaxBuyCount = each.EnsureGetInt("max");
        // "limit" is how many he can still buy; if it is missing, the item is sold out.
        goods.HasBuyCount = goods.MaxBuyCount - each.EnsureGetInt("limit");
    }
}

// The rows of this store differ from the event's: the id is a text, "item_id" names the item apart
// from it, and "t" is the number already bought, not the number left, so nothing is subtracted.
void StrikeBackStoreData::ParseHidden(const SFSObject& data) {
    Datas.clear();
    Coin = data.EnsureGetLong("point");
    for (const SFSObject& each : data.GetData("store").Elements().Objects()) {
        StoreGoods& goods = *Datas.emplace_back(Make<StrikeBackGoods>());
        goods.ConfigId = each.EnsureGetUtfString("id");
        goods.ItemPresenterInfo = RewardItemFactory::CreateRewardItem(each.EnsureGetUtfStringAsInt("item_id", 0), 0);
        each.Read("price", goods.CurrentPrice).Read("t", goods.HasBuyCount).Read("l", goods.MaxBuyCount);
    }
}

// ---- rankings ----

// Returns the number of players added.
int32_t StrikeBackRankListData::AddPlayers(const SFSObject& data) {
    // The result is the growth of the list, which both callers compare with 0 to find the end of
    // the ranking. If his own row isn't among the new ones, his rank, rewards and score stay as
    // they were, since it may stand on another page.
    const size_t before = FinalPlayerRewards.Items().size();
    if (Ptr<PlayerRankRewardModel> own = AddRankedPlayers(data, FinalPlayerRewards)) {
        SelfModel->Rank = own->Rank;
        SelfModel->Rewards = own->Rewards;
        PlayerScore = own->Holder()->Score;
    }
    return static_cast<int32_t>(FinalPlayerRewards.Items().size() - before);
}

// The scores are read first because his own row, if there is one, overrides them with the score it
// carries. SelfModel's reward model is looked up by the score that results, so this must follow
// AddPlayers.
void StrikeBackRankListData::ParseFrom(const SFSObject& data) {
    PlayerScore = data.EnsureGetLong("points");
    AllianceScore = data.EnsureGetLong("ap");
    FinalPlayerRewards.Clear();
    PersonalEnd = AddPlayers(data) == 0;
    // The rows of this first reply don't count as a page: the next request asks for page 0.
    PersonalPage = 0;
    SelfModel->RankRewardModel = PlayerRankRewardModel::OfSelf(PlayerScore)->RankRewardModel;
    ParseAlliances(data);
}

void StrikeBackRankListData::ParseAlliances(const SFSObject& data) {
    // Null while he is in no alliance. No row is then taken for his, and the rank stays 0, which
    // the ranking window shows as outside the list.
    Ptr<AllianceModel> own = Me().Alliance;
    SelfSAllianceModel->Rank = 0;  // all alliances come at once: his may have dropped out
    SelfSAllianceModel->Rewards.clear();
    RefList<AllianceRankRewardModel> rows;
    for (const SFSObject& each : data.GetData("allianceRankReward").Elements().Objects()) {
        const Ref<AllianceRankRewardModel>& row = rows.emplace_back(Make<AllianceRankRewardModel>());
        row->ParseFrom(each);
        row->Rank = each.EnsureGetInt("rank");
        if (!own || !row->Holder() || row->Holder()->Uid != own->UId) continue;
        SelfSAllianceModel->Rank = row->Rank;
        SelfSAllianceModel->Rewards = row->Rewards;
        AllianceScore = row->Holder()->Score;
    }
    // The rows are gathered first and handed over together, so the collection is refilled once,
    // not changed row by row.
    FinalAllianceRewards.Refill(std::move(rows));
    // Comes after the loop, which may have replaced AllianceScore with the one in his alliance's
    // row.
    SelfSAllianceModel->AlRankRewardModel = AllianceRankRewardModel::OfSelf(AllianceScore)->AlRankRewardModel;
}

// Pages arrive in order; an empty one marks the end.
void StrikeBackRankListData::UpdatePersonalRank(const SFSObject& data) {
    PersonalEnd = AddPlayers(data) == 0;
    // Counted after an empty page, too; PersonalEnd is what stops further requests.
    ++PersonalPage;
}
