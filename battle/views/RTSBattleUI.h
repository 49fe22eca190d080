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
    BattleMapPreparationData& Data() const;
    void MakeCards();
    void ProcessClimbAttackType();
    void ShowPreview();
    void ShowManagedLevel();
    void ShowFight();
    void SetCrazyRobotUI();
    void CreateRTSBossLifeBar();
    void ShowStars();
    void RefreshStarView(const BattleStarNotify& message);
    void ShowGuideDesc();
    void ShowBattleOverView();
    void ShowToastReward();
    void OnClickBack();
    void OnConfirmBack();
    void OnClickAttack();
    bool CheckNewYearAttack() const;
    bool OffersBossWithoutWaiting() const;

    // ---- the cards and the morale (RTSBattleUICards.cpp) ----
    void InitTroop();
    void InitSkill();
    void InitMorale(int32_t skillCount);
    void InitGetGoods();
    void OnPostEnterBattleMap();
    void OnAfterSendTroop(std::string uuid);
    void OnTroopWiped(std::string uuid);
    void AfterReleaseSkill(int32_t skillId);
    void PlayFlyMoraleEffect(int32_t cfgId, Vector3 worldPos);
    void PlayFlyGoodsEffect(int32_t cfgId, Vector3 worldPos);
    void OnMoraleChange(float moraleValue);
    void JumpMoraleEffect();

    RefList<RTSBattleUI_NodeTroop> mNodeTroops;
    RefList<RTSBattleUI_NodeSkill> mNodeSkills;
    Ref<FlyMoraleEffect> mFlyMoraleEffect, mFlyGoodsEffect;
    int32_t mPreMoraleValue = 0, mCurrentMoraleValue = 0;
    Ref<Tween> mMoraleChangeTween;

    Ref<StyledText> mLblTitle, mLblTimeLeft, mRewardName, mLblPowerLeft, mLblGuideDesc, mLblStarRules;
    Ref<StyledButton> mBtnBack, mBtnAttack;
    Ref<Node> mNodeUp, mNodeRewards, mLayerCards, mLayerTroop, mLayerSkill, mNodeRobot, mMorale, mPowerIcon,
        mActivityBossRecord, mNodeStar;
    Ref<AdvancedImage> mSprRobot;
    RefList<Node> mTroopPlaces, mSkillPlaces, mMoralePlaces;
    RefList<AdvancedImage> mSprStar;
    RefList<StyledText> mLblStar;
};
