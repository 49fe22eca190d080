/*
 * Turns the server's replies about the boss, gifts, achievements and ranks into models, and
 * derives what the page shows from them: what is left of a gift, its cost and reward, the text of
 * an achievement and the order of the list. The models are filled by ParseFrom; afterwards only a
 * claim changes the achievements, and the count towards the final reward is then worked out again
 * from the list.
 */
#include "activities/hunts/christmasboss/ChristmasPveModels.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/GoodsTables.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/PlayerPrefsHelper.h"

namespace ChristmasPve {

void ChristmasPveDataCom::ParseFrom(const SFSObject& data) {
    // The base goes first, so that the icon set below wins over one that it may have read.
    DefaultSkinActivityInfo::ParseFrom(data);
    // The icon is the same whatever skin the event has.
    DisplaySkinIcon = "Ativity_iconLogo_110_christmas";
}

void ActivityChristmasPveBossInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("nb", Nb).Take("mb", Mb);
    // x and y are in the lower 24 bits.
    LocationId = static_cast<int32_t>(data.EnsureGetLong("p"));
}

void GiftsModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("need_cards", NeedCards).Take("type", Type).Take("need_item_type", NeedItemType);
    data.Read("item_id", ItemId).Read("need_item_id", NeedItemId).Read("item_count", ItemCount);
    data.Read("sold", Sold).Read("limit", Limit).Read("empty", Empty);
    // -1 stands for no limit, and a negative rest counts as none: limit 0 gives -1, limit 10 with
    // left -2 gives 0.
    Left = Limit < 1 ? -1 : std::max(data.EnsureGetInt("left"), 0);
    // Must follow the line above: a gift sold out for all is at 0 even if it has no limit of its
    // own.
    if (Empty) Left = 0;
    Costs = {Cost::OfItem(NumberOrZero(NeedItemId), NeedCards)};
    Reward = RewardItemFactory::CreateRewardItem(NumberOrZero(ItemId), ItemCount);
    // The reminder mark is a preference stored on the device under the gift's id; the server does
    // not send it.
    IsChecked = PlayerPrefsHelper::GetChristmasPveRecharge(Id);
}

// ---- achievements ----

void AcModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("t", T).Take("p", P).Take("nn", Nn).Take("tn", Tn).Take("r", R);
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// The kind picks the text: T = 2 reads "christmas_pve_achieve2" and fills in Tn. Kind 5 also needs
// the name of item P; if the tables lack that item, the secret stays hidden although it is
// finished.
std::string AcModel::Description() const {
    constexpr int32_t aboutAnItem = 5;
    const std::string hidden = Lang::GetString("christmas_pve_achieve0");  // "A secret that nobody has found yet"
    if (!IsFinished()) return hidden;
    const std::string text = Lang::GetString(Format("christmas_pve_achieve{0}", T));
    if (T != aboutAnItem) return Format(text, Tn);
    const auto item = GoodsConfig::GetDataById(P);
    return item ? Format(text, Tn, Lang::GetString(item->Name)) : hidden;
}

void FrModel::ParseFrom(const SFSObject& data) {
    data.Take("nn", Nn).Take("tn", Tn).Take("r", R);
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void ActivityChristmasPveAchievementModel::ParseFrom(const SFSObject& data) {
    data.Take("ac", Acs).Take("fr", FinalReward);
    // Keeps the rule that FinalReward is never null, which the claim and the tip rely on.
    if (!FinalReward) FinalReward = Make<FrModel>();
    // false sorts before true, so claimable ones lead and ids decide the rest: 1 claimed, 2
    // unfinished and 3 claimable become 3, 1, 2.
    SortByKey(Acs, [](const Ref<AcModel>& each) { return std::pair(!each->IsClaimable(), each->Id); });
}

void ActivityChristmasPveAchievementModel::OnGetReward(int32_t id) {
    for (const Ref<AcModel>& each : Acs)
        if (each->Id == id) each->R = true;
    // Counted anew rather than raised by one, so marking the same id twice does no harm. The list
    // is not sorted again, so the claimed row keeps its place until the next reply.
    FinalReward->Nn = static_cast<int32_t>(std::ranges::count_if(Acs, &AcModel::IsClaimed));
}

bool ActivityChristmasPveAchievementModel::IsShowTip() const {
    return std::ranges::any_of(Acs, &AcModel::IsClaimable) ||
           (FinalReward->Nn > 0 && FinalReward->IsClaimable());  // 0 of 0 before the first reply
}

// ---- ranks ----

void ActivityChristmasPveRankModel::ParseFrom(const SFSObject& data) {
    data.Take("ap", AP).Take("p", P).Take("ar", Ar).Take("r", R);
    PlayerRanks.ParseFrom(data);
    // InitSelf takes the rank first and the damage second, for the player here and for his
    // alliance below.
    PlayerRanks.InitSelf(R, P);
    AllianceRanks.ParseFrom(data);
    AllianceRanks.InitSelf(Ar, AP);
}

}  // namespace ChristmasPve
