/*
 * Builds the trees from the config tables, and answers which talents are open, learned and
 * affordable. A tree makes its medals, a medal its talents, and each talent is also registered
 * with the provider, where unlock conditions look it up by id. Whether something is open is asked
 * upwards: a small talent asks its medal and its conditions, and the medal compares the lord's
 * level. The cost and effect of a small talent change with its level, through SetLevel.
 */
#include "player/profession/talents/LordTalentTree.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "config/general/LordTables.h"
#include "engine/text/Parse.h"
#include "player/models/PlayerModel.h"
#include "player/profession/talents/LordTalentEffectProvider.h"

// Anything but the expedition tree is paid in build points.
EnumWorldResourceType TalentPointsOf(EnumLordTalentType tree) {
    return tree == EnumLordTalentType::LordTalent_Expedition ? EnumWorldResourceType::LordTalentCrusadePoint
                                                             : EnumWorldResourceType::LordTalentBuildPoint;
}

// ---- talents ----

void Talent::TakeCost(const std::vector<int32_t>& cost) {
    if (cost.size() < 2) return;
    // The type comes first, then the value: {1, 5} is 5 build points, while with type 0 the second
    // number is an item's id.
    CostType = static_cast<EnumUpTalentCostType>(cost[0]);
    CostValue = cost[1];
}

void Talent::TakeEffect(const std::vector<int32_t>& effect) {
    // With a short list the value becomes 0 but GameEffectId stays as it was, so it alone doesn't
    // tell that there is an effect.
    GameEffectValue = effect.size() < 2 ? 0 : effect[1];
    if (effect.size() >= 2) GameEffectId = static_cast<GameEffect>(effect[0]);
}

// Meaningful only for the two types paid in points: an item cost would come out as crusade points,
// so check CostType first.
EnumWorldResourceType Talent::PointsOfCost() const {
    return CostType == EnumUpTalentCostType::TalentBuildPoint ? EnumWorldResourceType::LordTalentBuildPoint
                                                              : EnumWorldResourceType::LordTalentCrusadePoint;
}

bool Talent::HasEnoughItem2UpgardeOrActivied() const {
    using enum EnumUpTalentCostType;
    switch (CostType) {
        // Here CostValue is the item's id and 1 the count that is needed.
        case NormalItem: return Bag().IsEnoughItemCount(CostValue, 1);
        case TalentBuildPoint:
        case TalentCrusadePoint: return Resources().GetCurResourceByType(PointsOfCost()) >= CostValue;
        // The type is cast from a table's number, so it may be none of the three; such a talent
        // can't be paid for.
        default: return false;
    }
}

// The id must have a row in the table. mConfig refers to that row and doesn't copy it.
BigTalent::BigTalent(int32_t id, LordTalentMedal& medal)
    : Talent(id, medal), mConfig(*Lord_Talent_BigConfig::GetDataById(id)) {
    TakeCost(mConfig.Cost);
    TakeEffect(mConfig.Effect);
}

std::string BigTalent::Name() const { return Lang::GetString(mConfig.Name); }
std::string BigTalent::Desc() const { return Lang::GetString(mConfig.Desc); }
std::string BigTalent::Icon() const { return std::string(mConfig.Icon); }
bool BigTalent::IsUnlock() { return ParentTalentMedal.IsUnlock(); }

void BigTalent::SetActivied(bool isActivied) {
    // Clears the whole medal, this talent included, before setting it below, so at most one is
    // active. Passing false touches only this one.
    if (isActivied)
        for (const Ref<BigTalent>& other : ParentTalentMedal.BigTalentList) other->mIsActive = false;
    mIsActive = isActivied;
}

// MaxLevel is declared before mConfig and so is initialized first. It has to look the row up
// itself, as mConfig isn't bound yet.
SmallTalent::SmallTalent(int32_t id, LordTalentMedal& medal)
    : Talent(id, medal),
      MaxLevel(Lord_Talent_SmallConfig::GetDataById(id)->Upgradeinfotitle.CountLine()),  // a line for each
      mConfig(*Lord_Talent_SmallConfig::GetDataById(id)) {
    // The talent's own row stands for level 0.
    TakeCost(mConfig.Cost);
    TakeEffect(mConfig.Effect);
}

std::string SmallTalent::Name() const { return Lang::GetString(mConfig.Name); }
std::string SmallTalent::Desc() const { return Lang::GetString(mConfig.Desc); }
std::string SmallTalent::Icon() const { return std::string(mConfig.Icon); }
const std::vector<int32_t>& SmallTalent::NextTalentIds() const { return mConfig.Next; }
const Information& SmallTalent::GetUpgradeMoreInfos() const { return mConfig.Upgradeinfotitle; }

// Each level has a row of its own behind the talent's. Sets the level last: its listeners need the new cost and effect.
void SmallTalent::SetLevel(int32_t level) {
    // Far enough beyond MaxLevel, the id would be that of another talent's row.
    const auto row = level > MaxLevel ? nullptr : Lord_Talent_SmallConfig::GetDataById(Id + level);
    // For talent 110120, level 2 reads row 110122. With no row the old cost and effect stay, yet
    // the level below is still set.
    if (row) {
        TakeCost(row->Cost);
        TakeEffect(row->Effect);
    }
    Level.SetValue(level);
}

int32_t SmallTalent::GetNextEffectValue() const {
    // At level 1, talent 110120 reads row 110122. At the top level, or if that row has no effect,
    // the result is 0.
    const auto next = HasNext() ? Lord_Talent_SmallConfig::GetDataById(Id + Level.Value() + 1) : nullptr;
    return next && next->Effect.size() > 1 ? next->Effect[1] : 0;
}

// ---- what opens a small one ----

bool UnlockCondition::IsUnlocked() const {
    // An id that is unknown or belongs to a big talent counts as not reached. A higher level than
    // asked for also passes.
    const auto talent = Cast<SmallTalent>(LordTalents().GetTalent(TalentId));
    return talent && talent->Level.Value() >= UnlockLv;
}

const SmallTalent::Conditions& SmallTalent::UnlockConditions() {
    // The table's text is parsed on the first call only, and the result is kept for good, since it
    // depends on the config alone.
    if (mConditions) return *mConditions;
    mConditions.emplace();
    for (std::string_view entry : mConfig.Condition) {  // "110111", or "110121|110131": one of them
        // All entries with a "|" share the one Option list: "110111|110121" and "110131|110141"
        // make four choices, of which a single one is enough.
        auto& list = entry.find('|') == entry.npos ? mConditions->Must : mConditions->Option;
        for (int32_t talentAndLevel : ParseNumbers(entry)) list.emplace_back(talentAndLevel);
    }
    return *mConditions;
}

bool SmallTalent::IsUnlock() { return ParentTalentMedal.IsUnlock() && IsUnlockOption() && IsUnlockMust(); }
// With no such conditions this is true.
bool SmallTalent::IsUnlockMust() { return std::ranges::all_of(UnlockConditions().Must, &UnlockCondition::IsUnlocked); }
bool SmallTalent::IsUnlockOption() {
    const auto& options = UnlockConditions().Option;
    // The test for empty is needed: any_of over nothing is false and would lock a talent that has
    // no options.
    return options.empty() || std::ranges::any_of(options, &UnlockCondition::IsUnlocked);
}

// ---- medals ----

LordTalentMedal::LordTalentMedal(int32_t id, LordTalentEffectProvider& provider)
    : mConfig(*Lord_Talent_MedalConfig::GetDataById(id)) {
    // The medal's list and the provider hold the same object. Each talent keeps a plain reference
    // to this medal, which therefore must outlive it and stay where it is.
    for (int32_t big : mConfig.Big) provider.AddTalent(BigTalentList.emplace_back(Make<BigTalent>(big, *this)));
    for (int32_t small : mConfig.Small)
        provider.AddTalent(SmallTalentList.emplace_back(Make<SmallTalent>(small, *this)));
}

int32_t LordTalentMedal::Id() const { return mConfig.Id; }
std::string LordTalentMedal::Name() const { return Lang::GetString(mConfig.Name); }
// The last digit of an id is its picture, the last two its layout.
std::string LordTalentMedal::Icon() const { return Format("img_lord_talent_medal_{0}", mConfig.Id % 10); }
int32_t LordTalentMedal::MedalIndex() const { return mConfig.Id % 100; }
int32_t LordTalentMedal::UlockLevel() const { return mConfig.Unlock_Lv; }
// Compared anew on each call, so nothing has to be updated when the lord's level rises.
bool LordTalentMedal::IsUnlock() const { return Me().Level.Value() >= mConfig.Unlock_Lv; }

// Null as long as none is chosen.
Ptr<BigTalent> LordTalentMedal::GetActiviedBigTalent() const {
    const auto found = std::ranges::find_if(BigTalentList, [](const auto& talent) { return talent->IsActivied(); });
    return found == BigTalentList.end() ? nullptr : Ptr<BigTalent>(*found);
}

bool LordTalentMedal::CanFreeChooseBigTalent() const {
    // With a limit of 10, a base at level 9 may change its choice for free, at level 10 no more.
    // The first choice is free at any level.
    return !GetActiviedBigTalent() || BaseLevel() < LordTalents().LordTalentBigFreeCityLevel;
}

bool LordTalentMedal::CanShowLordTalentRedTip() const {
    if (!IsUnlock()) return false;
    // An open medal without a chosen big talent is enough by itself; the small ones are looked at
    // only after that.
    if (HasBigTalent() && !GetActiviedBigTalent()) return true;
    return std::ranges::any_of(SmallTalentList, [](const auto& talent) {
        return talent->CanUpgrade() && talent->HasEnoughItem2UpgardeOrActivied();
    });
}

LordTalentTree::LordTalentTree(const Lord_TalentConfigLine& config, LordTalentEffectProvider& provider)
    : Id(config.Id), Type(config.Type), Name(Lang::GetString(config.Name)) {
    // The order in the table becomes the order of the medals in the list.
    for (int32_t id : config.Medal) TalentList.push_back(Make<LordTalentMedal>(id, provider));
}
