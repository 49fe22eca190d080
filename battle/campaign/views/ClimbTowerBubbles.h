#pragma once
// The bubbles above the places of the campaign's map. Only one is open at a time; opening another, tapping the ground
// or refreshing the map closes it.

#include "battle/flow/BattleGameTypes.h"
#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class RTSBattleRecordModel;
class RTSZoneLayer;
class RewardCardRow;
struct RTSResGameLevelData;

// A bubble with a body and an arrow. It is above its place, or below it if there is no room above.
class ClimbTowerBubble : public UIItem {
protected:
    void BindBody(Binder& node, std::string_view body, std::string_view arrow);
    void AutoAdjust(float size = 1.45f);     // on the map, which draws it at two thirds: keeps adjusting from now on
    void Adjust(bool isAbove, float x = 0);  // fixes the position
    void CloseSelf();
    void ReplaceFoe(Ptr<RTSResGameLevelData> level);  // asks for another one there, unless the level is his own
    // He arranges the defences of his own level, and scouts those of others.
    static EnumRTSClimbAttack_Type ModeToSeeDefences(const RTSResGameLevelData& level);

private:
    void Place(bool isAbove, float x);
    float ShiftIntoScreen(Node& holder) const;

    Ref<Node> mRoot, mBody, mArrow;
    SerialDisposable mTicker;
};

void FlashHeroes(const RewardCardRow& row, const ItemPresenterInfoList& rewards);

// Shows a level that he can fight.
class ClimbTowerAttackBubble : public ClimbTowerBubble {
public:
    struct Target {
        int32_t Id = 0, Pos = 0;
        EnumRTSGameType Type{};  // a level, a resource level, a joint attack, the world boss
        int32_t Level = 0;
    };
    // The side of the screen on which its place is: the bubble opens towards the middle.
    enum class EnumHorizontalAdjust { Left = 0, Right = 1 };
    enum class EnumVerticalAdjust { Up = 0, Down = 1 };

    static void Open(RTSZoneLayer& zone, Ptr<Node> follow, const Target& target);

    // For a bubble that is part of another view; Open would create a new one.
    void Launch(const Target& target);
    void ManualAdjust(EnumHorizontalAdjust horizontal, EnumVerticalAdjust vertical);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

    void ShowRewards(const std::string& title, const ItemPresenterInfoList& first, const std::string& secondTitle = "",
                     const ItemPresenterInfoList& second = {});
    void ShowLevel();
    void ShowResLevel(const RTSResGameLevelData& level);
    void ShowJointAttack();
    Ptr<RTSResGameLevelData> ResLevel() const;
    void Begin(EnumRTSClimbAttack_Type type);
    void OnAttack();
    void OnScout();
    void OnSweep();
    void BeginBoss(EnumRTSClimbAttack_Type type);

    Target mTarget;
    Ref<Node> mPointsPart, mFirstWinPart;
    Ref<StyledText> mPoints, mFirstTitle, mSecondTitle, mFirstWin;
    Ref<class RewardCardRow> mFirstRewards, mSecondRewards;
    Ref<StyledButton> mAttackButton, mScoutButton, mSweepButton;
};

// The result of another player's attack on a resource level.
class ClimbTowerReportBubble : public ClimbTowerBubble {
public:
    static void Open(RTSZoneLayer& zone, Ptr<Node> follow, const RTSBattleRecordModel& record);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void ShowView(const RTSBattleRecordModel& record);
    void ShowButtons(Ptr<RTSResGameLevelData> level);
    void ShowRewards(Ptr<RTSResGameLevelData> level);
    Ptr<RTSResGameLevelData> Level() const;
    void Begin(EnumRTSClimbAttack_Type type);

    int32_t mPos = 0;  // of the level
    Ref<StyledText> mAttackerName, mResult, mTroopsTitle, mRewardsTitle, mStoreTitle;
    Ref<class RewardCardRow> mRewards, mStoredRewards;
    Ref<StyledButton> mAttackButton, mScoutButton, mSweepButton;
    Ref<Node> mHeroes;
};

// Offers to open an area for food.
class ClimbTowerUnlockPaopao : public ClimbTowerBubble {
public:
    static void Open(RTSZoneLayer& zone, Ptr<Node> follow, int32_t areaId, int32_t food);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnUnlock();

    int32_t mAreaId = 0, mUnlockCost = 0;
    Ref<StyledText> mCostText;
};

class ClimbTowerTipBubble : public ClimbTowerBubble {
public:
    static void Open(RTSZoneLayer& zone, Ptr<Node> follow, const std::string& text);

private:
    void OnBind(Binder& node) override;
    Ref<StyledText> mText;
};
