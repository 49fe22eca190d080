#pragma once
// The controls over a battle. While he scouts, they show the level, its rewards, and the button that starts the fight;
// during the fight, his troops, his skills, the morale that pays for them, and the time left.

#include "battle/views/RTSBattleUIController.h"
#include "ui/core/UIObject.h"

class BattleMapArrangement;
class BattleMapPreparationData;
class FlyMoraleEffect;
class RTSBattleUI_NodeSkill;
class RTSBattleUI_NodeTroop;
class RTSUnitBossLifeBar;
class Tween;
enum class SceneType;
struct BattleStarNotify;

class RTSBattleUI : public UIItem {
public:
    static constexpr int32_t NoSkill = -1;

    RTSBattleUI();

    BattleMapArrangement& Battle() const;
    const Ref<RTSBattleUIController> BattleUIController;

    // Selects the hero whose troop is placed next, or the skill to cast. Selecting one deselects the other.
    void SelectedNode(const std::string& uuid, int32_t skillId);
    static std::string GetTimeToFormatText(int32_t totalSeconds);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

    // ---- what there is in which battle (RTSBattleUI.cpp) ----
    BattleMapPreparationData& Preparation() const;
    void MakeCards();
    void ShowForMode();
    void ShowPreview(bool canAttack);
    void ShowManagedLevel();
    void ShowAnnouncement();
    void ShowFight();
    void ShowRobot();
    void ShowBossLifeBar();
    void ShowStars();
    void OnStar(const BattleStarNotify& message);
    void ShowGuideDesc();
    void EndControls();
    void ShowRewards();
    void OnClickBack();
    void LeaveManagedLevel();
    void LeaveFight();
    void OnConfirmBack();
    void OnClickAttack();
    bool IsRefusedAtNewYear() const;

    // ---- the cards and the morale (RTSBattleUICards.cpp) ----
    void ShowTroops();
    void ShowSkills();
    void PlaceMorale(int32_t skillCount);  // above the rows that so many skills fill
    void ListenForDrops();
    void OnPostEnterBattleMap();
    void OnAfterSendTroop(std::string uuid);
    void OnTroopWiped(std::string uuid);
    void OnSkillCast(int32_t skillId);
    void GainMorale(int32_t cfgId, Vector3 worldPos);
    void DropGoods(int32_t cfgId, Vector3 worldPos);
    void CountMoraleTo(float moraleValue);

    RefList<RTSBattleUI_NodeTroop> mTroops;
    RefList<RTSBattleUI_NodeSkill> mSkills;
    Ref<FlyMoraleEffect> mFlyingMorale, mFlyingGoods;
    int32_t mShownMorale = 0;
    Ref<Tween> mMoraleChangeTween;

    Ref<StyledText> mTitle, mTimeLeft, mRewardsTitle, mMoraleText, mHint, mStarsTitle;
    Ref<StyledButton> mBackButton, mAttackButton;
    Ref<Node> mTop, mRewards, mCards, mTroopsPart, mSkillsPart, mRobotPart, mMorale, mMoraleIcon, mBossRecordButton,
        mStarsPart;
    Ref<AdvancedImage> mRobot;
    RefList<Node> mTroopPlaces, mSkillPlaces, mMoralePlaces;
    RefList<AdvancedImage> mStars;
    RefList<StyledText> mStarTexts;
};
