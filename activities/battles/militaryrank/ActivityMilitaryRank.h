#pragma once
// "Military Rank": it rises with the lord's attributes. The page shows which are too low, and where to raise them.

#include "activities/framework/GameActivity.h"

namespace MilitaryRank {

enum class EnumMilitaryCategory : int32_t { None = 0, Military = 1, Scinece = 2, Defence = 3, Logistics = 4, Max = 5 };
enum class EnumMilitaryJump : int32_t { None = 0, Hero = 1, Airplane = 2, Robot = 3, Science = 4, Build = 5, Max = 6 };

struct MilitaryRankJumpModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    void StartJump() const;  // closes all windows

    EnumMilitaryJump MilitaryJumpType = EnumMilitaryJump::None;
    std::string Param1, Param2;  // an id; for a building also the purpose
};

struct MilitaryRankEntryModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsClaimed(size_t stage) const;
    bool HasReward() const;  // to be claimed

    int32_t EffectId = 0;  // a row of LorddetailsConfig
    double CurrentValue = 0;
    double ProgressValue = 0;   // a quarter for each stage, and one for what goes beyond the last
    int32_t ProgressLevel = 0;  // stages that are reached
    std::vector<bool> CanRewards;
    std::vector<double> Progress;  // the stages' goals, at most three
    RefList<MilitaryRankJumpModel> Jumps;

private:
    void CalculateProgress();
};

struct MilitaryRankCategoryModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;

    EnumMilitaryCategory Category = EnumMilitaryCategory::None;
    std::string MilitaryCategoryScore;  // a grade, from "D" to "S"
    RefList<MilitaryRankEntryModel> MilitaryRankEntryModels;
};

struct MilitaryRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;

    std::string NickName;
    bool IsMaxLevel = false;
    int64_t ServerDay = 0;                              // since he has registered
    int32_t MilitaryRank = 0, CurrentMilitaryRank = 0;  // the one shown; the one after the last claim
    std::string MilitaryTotalScore;                     // a grade, too
    RefList<MilitaryRankCategoryModel> CategoryModels;
};

class ActivityMilitaryRank : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<MilitaryRankModel> Model = Make<MilitaryRankModel>();
    Subject<> ModelChanged;

    bool IsInActivity() const;
    void SendInitCmd();
    void SendRewardCmd();      // claims all that he has reached
    void SendRewardTipsCmd();  // asks whether there is something to claim

    bool CanShow() override { return false; }  // it has no tab; the profile leads to it
    std::string GetTipStr() override;

private:
    void TakeModel(const SFSObject& reply);
};

}  // namespace MilitaryRank
