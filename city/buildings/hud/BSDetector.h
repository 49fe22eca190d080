#pragma once
// Decides once a second whether a bubble, bar or effect is shown over a building. Features never put one there: they
// change their models, and a detector notices. Each kind is a row in DetectorRows.cpp; BuildingSpec.cpp says which
// building has which.

#include <optional>
#include <string>

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"

class BuildingLogic;
struct DetectorRow;

NAMED_ENUM(DetectorKind, ActivitySignInLottery, AirforceFreeLotteryTime, AirforceTrain, AllianceHelp, BarrackZzz,
           BluePrint, BuildingStorage, BuildingUpdateEffect, Bussinessmen, CollectArmy, CollectResource, FreeSpeedUp,
           GameBox, HalloweenCollection, HelpAndSupport, HelpMe, HospitalWounded, LinkCollection, OfficerBigBook,
           OfficerGuard, OfficerOffice, OutputBoost, Prison, ProgressHUD, RebuildProduction, RefugeEffect,
           RTSBossComming, RTSChallenge, RTSFirstWin, RTSGVE, RTSJoint, RTSNormalLevels, RTSResAttacked, RTSResReward,
           SandArena, ScienceSpec, StoryBook, TDAssemblyPlant, TDTower, UpgradeCondition, Vote, WallFire)

// Of each group a building shows one: that of the higher priority, or else the one that was first.
enum class StateCheckerGroup { Default = 0, Bubble = 1, Progress = 2, Effect = 3, Other = 4 };

class BSDetector : public Counted {
public:
    BSDetector(DetectorKind kind, BuildingLogic& target);

    const DetectorKind Kind;
    BuildingLogic& Target;

    StateCheckerGroup Group() const;
    bool IsShow() const { return isShown; }
    void Decide();
    void Reset();  // takes down what it shows, and forgets the last click
    void Click();  // as a tap on its bubble
    void Show();

    // ---- what single kinds remember ----
    int64_t mLastTick = 0;             // when output was last found
    std::string mLastClickedHeroUuid;  // the newest prisoner that he knows of
    std::optional<bool> mCheckValue;   // the sand arena's answer of the day

private:
    bool OnDecide();
    bool IsClickedAway() const;
    void SetShown(bool show);
    void Remove();

    const DetectorRow& row;
    int64_t mLastClickedTimestampSeconds = 0;
    bool isShown = false;
};

NAMED_ENUM(RtsBuildingBubbleType, None = 0, FirstWin, ResAttacked, ResReward, Joint, GVE, BossComming, NormalLevels,
           Challenge)

// The campaign offers some of its bubbles only until they are clicked.
namespace RTSBubbleChecker {
bool GetClickBubbleStatus(RtsBuildingBubbleType type);  // since its building was made
bool GetClickBubbleFlag(RtsBuildingBubbleType type);    // on this game day
void SaveClickBubbleFlag(RtsBuildingBubbleType type);
void Forget();  // what it knows without the preferences
}  // namespace RTSBubbleChecker
