#pragma once
// The server's data about strike-backs: a floor's levels, members who lend heroes, trial heroes, the store and the
// rankings.

#include <array>

#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/RankRewardModels.h"
#include "battle/campaign/RTSGameLevelData.h"
#include "engine/reactive/ReactiveCollection.h"
#include "heroes/core/HeroCardInfo.h"

struct StrikeBackLevelData : JointLevelData {
    int32_t max = 0;  // the total number of sweeps
    void Parse(const SFSObject& data);
};

// Of a floor, so that it can be shown once more after it was won.
struct StrikeBackAttackContext {
    int32_t ClickPos = 0;  // the level that he tapped last, from 1
    int32_t Floor = 0;
    std::array<int32_t, 4> Levels{};  // how strong its places were; nothing reads it yet
    bool Win = false;
};

// A member who may lend heroes, and the heroes that are lent already.
struct StrikeBackRequestData : Counted {
    enum { NotAsked = 0, Asked = 1 };

    std::string Name, Uid, Pic;
    int64_t Power = 0;
    int32_t PicVer = 0;
    int32_t Status = NotAsked;
    bool Online = false;
    int64_t OffLineTime = 0;  // when the member was last online (world seconds)
    HeroCards BorrowHero;

    void Parse(const SFSObject& data);  // may be partial: missing fields keep their values, except the heroes
};

struct StrikeBackTrialData {
    bool CanUseUpHero = false;  // one may be tried
    int64_t UpHerosTime = 0;    // hours that a trial lasts; nothing reads it yet
    HeroCards TrialHeroes;

    void Parse(const SFSObject& data);
};
HeroCards ParseStrangeHeroes(const SFSArray& heroes);  // who aren't the player's

// The goods of one of the two stores, and his coins for it.
struct StrikeBackStoreData {
    int64_t Coin = 0;
    RefList<StoreGoods> Datas;

    void Parse(const SFSObject& data);
    void ParseHidden(const SFSObject& data);  // of the hidden base
};

struct StrikeBackRankListData {
    int64_t PlayerScore = 0, AllianceScore = 0;
    Ref<PlayerRankRewardModel> SelfModel = Make<PlayerRankRewardModel>();
    Ref<AllianceRankRewardModel> SelfSAllianceModel = Make<AllianceRankRewardModel>();
    ReactiveCollection<Ref<PlayerRankRewardModel>> FinalPlayerRewards;
    ReactiveCollection<Ref<AllianceRankRewardModel>> FinalAllianceRewards;
    int32_t PersonalPage = 0;  // the next page of the players' ranking
    bool PersonalEnd = false;  // the ranking has no further page

    void ParseFrom(const SFSObject& data);
    void UpdatePersonalRank(const SFSObject& data);  // a page

private:
    int32_t AddPlayers(const SFSObject& data);
    void ParseAlliances(const SFSObject& data);
};
