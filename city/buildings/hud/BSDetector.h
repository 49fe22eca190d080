#pragma once
// Decides once a second whether a bubble, bar or effect is shown over a building. Features never add one themselves:
// they change their models, and a detector notices. Each kind is a row in DetectorRows.cpp; BuildingSpec.cpp lists the
// kinds of each building.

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

// A building shows one of each group: the one with the highest priority, or else the first.
enum class StateCheckerGroup { Default = 0, Bubble = 1, Progress = 2, Effect = 3, Other = 4 };

class BSDetector : public Counted {
public:
    BSDetector(DetectorKind kind, BuildingLogic& target);

    const DetectorKind Kind;
    BuildingLogic& Target;

    StateCheckerGroup Group() const;
    bool IsShow() const { return mIsShown; }
    void Decide();
    void Reset();  // hides what it shows, and forgets the last click
    void Click();  // like a tap on its bubble
    void Show();

    // ---- what single kinds remember ----
    int64_t mLastOutputTime = 0;        // when there was last something to collect
    std::string mLastClickedHeroUuid;   // the newest prisoner that he knows of
    std::optional<bool> mHadSandCoins;  // the sand arena's only check since the login

private:
    bool OnDecide();
    bool IsClickedAway() const;
    void SetShown(bool show);
    void Remove();

    const DetectorRow& mRow;
    int64_t mLastClickedTimestampSeconds = 0;
    bool mIsShown = false;
};

NAMED_ENUM(RtsBuildingBubbleType, None = 0, FirstWin, ResAttacked, ResReward, Joint, GVE, BossComming, NormalLevels,
           Challenge)

// Some of the campaign's bubbles are shown only until they are clicked.
namespace RTSBubbleChecker {
bool GetClickBubbleStatus(RtsBuildingBubbleType type);  // clicked since its building was created
bool GetClickBubbleFlag(RtsBuildingBubbleType type);    // clicked on this game day
void SaveClickBubbleFlag(RtsBuildingBubbleType type);
void Forget();  // clears what isn't stored on the device
}  // namespace RTSBubbleChecker
