// Heroes, their pieces and their materials as rewards.
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"

namespace RewardItemFactory {

namespace {

Reward WithCount(const Reward& reward, int64_t count) {
    if (reward) reward->Count.SetValue(count);
    return reward;
}

// A hero, or a card of experience or rank. A long id says the hero's star and level.
Reward HeroBoxOf(int32_t heroId) {
    const int32_t specId = HeroSpec::GetSafeHeroSpecId(heroId);
    if (HeroExpCardInfo::IsExpCard(specId)) return Make<HeroExpCardInfo>(specId);
    if (HeroRankCardInfo::IsRankCard(specId)) return Make<HeroRankCardInfo>(specId);
    if (!HeroCardInfo::IsHero(specId)) return nullptr;
    const Ref<HeroCardInfo> hero = Make<HeroCardInfo>(specId, EnumHeroDataSource::Others);
    if (specId != heroId) {
        hero->SetStar(HeroSpec::GetHeroStarByLongId(heroId));
        hero->SetLevel(HeroSpec::GetHeroLevelByLongId(heroId));
    }
    return hero;
}

struct HeroBox {
    int32_t id, count;
};

// It is one hero with all data, or says how many there are of an id.
HeroBox ReadHeroBox(const SFSObject& value) {
    if (value.ContainsKey("uuid") || value.ContainsKey("specId")) return {value.EnsureGetInt("specId"), 1};
    if (value.ContainsKey("id")) return {value.EnsureGetInt("id"), value.EnsureGetInt("num")};
    return {value.EnsureGetInt("i"), value.EnsureGetInt("c")};
}

}  // namespace

Reward CreateRewardHeroBox(const SFSObject& record, bool isMyGotReward) {
    const SFSObject value = record.GetSFSObject("value");
    if (!value) return nullptr;
    const auto [id, count] = ReadHeroBox(value);
    if (value.ContainsKey("uuid") && HeroCardInfo::IsHero(id)) {
        if (isMyGotReward) return OwnHeroes().AddHero(value, /*isNewGotHero=*/true);
        return HeroCardInfo::Parse(value, EnumHeroDataSource::Others);
    }
    const Reward reward = WithCount(HeroBoxOf(id), count);
    if (const auto card = Cast<AbsHeroMaterialCardInfo>(reward); card && isMyGotReward)
        HeroSources::Heroes().HeroMaterialManager.AddCount2MaterialCard(card->IdKey, count);
    return reward;
}

Reward CreateRewardHeroBox(const std::string& id, int64_t count) {
    return WithCount(HeroBoxOf(NumberOrZero(id)), count);
}

Reward CreateRewardHeroPiece(const SFSObject& record, bool isMyGotReward) {
    const SFSObject value = record.GetSFSObject("value");
    if (!value) return nullptr;
    const Reward piece = isMyGotReward ? HeroSources::Heroes().HeroPieceManager.SetHeroPieceCount(value)
                                       : HeroPieceCardInfo::Parse(value);
    value.Take("rewardAdd", piece->Count);  // where the server tells the gain, it outranks the difference
    return piece;
}

Reward CreateRewardHeroPiece(const std::string& id, int64_t count) {
    return Make<HeroPieceCardInfo>("", NumberOrZero(id), count);
}

// Nothing is booked: materials come with the player's resources.
Reward CreateRewardHeroMaterial(const SFSObject& record, bool isMyGotReward) {
    const SFSObject value = record.GetSFSObject("value");
    if (!value) return nullptr;
    return CreateRewardHeroMaterial(value.EnsureGetUtfString(value.ContainsKey("itemId") ? "itemId" : "id"),
                                    value.EnsureGetInt(value.ContainsKey("rewardAdd") ? "rewardAdd" : "num"));
}

Reward CreateRewardHeroMaterial(const std::string& id, int64_t count) {
    return WithCount(Make<HeroMaterialCardInfo>(id), count);
}

}  // namespace RewardItemFactory
