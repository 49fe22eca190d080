#pragma once
// What the server sends about the four kingdoms' war: the matrix of servers, the camps on it, and what he can buy.

#include "activities/common/ranks/RTSActivityBossRankData.h"
#include "activities/framework/ActivityInfo.h"
#include "config/types/GameEffect.h"
#include "engine/core/OrderedMap.h"

struct Game_EffectConfigLine;

namespace FourKings {

// The camps are 1 to 12, shown as A to L. Only the ends have names. The server's key for a camp is "kingdom".
enum class EnumFourKingCamp : int32_t { None = 0, Camp_1 = 1, Camp_12 = 12 };

// A place on the matrix: a server, and the camp that holds it.
struct FourKingCampModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Idx = 0, ServerId = -1;  // nobody reads Idx
    int64_t Location = -1;           // on that server's map
    EnumFourKingCamp CampId{};
    std::vector<int32_t> AroundIdx;  // its neighbours' places on the matrix

    static std::string GetName(EnumFourKingCamp camp);  // "A"
    static std::string GetCampName(int32_t campId);     // "Camp A"
    static std::string GetCampSprName(int32_t campId);
    static std::string GetCampIconSprName(int32_t campId);
};

// An effect that he can buy for himself, level by level.
struct FourKingBuffModel : ISFSModel {
    struct Row : ISFSModel {
        void ParseFrom(const SFSObject& data) override;

        int32_t Level = 0, EffectValue = 0;
        int64_t NeedScore = 0;  // for the next level
    };
    void ParseFrom(const SFSObject& data) override;

    GameEffect EffectId{};
    std::string Name, Desc;  // keys
    int32_t Level = 0;
    RefList<Row> Rows;  // from level 0 on

    int32_t MaxLevel() const { return Rows.empty() ? 0 : Rows.back()->Level; }
    bool IsMaxLevel() const { return Level >= MaxLevel(); }
    int32_t GetCurEffectValue() const { return RowAt(Level) ? RowAt(Level)->EffectValue : 0; }
    int32_t GetNextEffectValue() const { return RowAt(Level + 1) ? RowAt(Level + 1)->EffectValue : 0; }
    int64_t GetUpgradeNeedScore() const { return RowAt(Level) ? RowAt(Level)->NeedScore : 0; }
    Ptr<const Game_EffectConfigLine> ConfigLine() const;

private:
    Ptr<Row> RowAt(int32_t index) const;  // beyond the rows: the last one
};

class FourKingActivityInfo : public DefaultSkinActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    void ParseHospital(const SFSObject& data);

    ReactiveProperty<int64_t> FourKingScore;
    std::vector<std::string> ScoreConfig;                      // rules that the help quotes
    OrderedMap<std::string, int32_t> VirtualHospitalScoreDic;  // a soldier's price, by the level as a text
};

// ---- the camps' ranking ----

struct FourKingCampInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("id", Id).Take("score", Score); }

    int32_t Id = 0;
    int64_t Score = 0;
};

struct FourKingRankRewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Rank = 0;
    ItemPresenterInfoList Rewards;
    Ref<FourKingCampInfo> CampInfo;  // none: nobody holds the rank
};

struct FourKingCmapRankData {
    void ParseFrom(const SFSObject& data, EnumFourKingCamp ownCamp);

    Ref<FourKingRankRewardModel> SelfModel = Make<FourKingRankRewardModel>();
    RefList<FourKingRankRewardModel> FinalPlayerRewards;
};

}  // namespace FourKings
