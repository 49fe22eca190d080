#pragma once
// The life bars and panels that follow units on the screen. Each is attached to a node of the unit's model.

#include "ui/core/UIObject.h"

class BattleMapArrangement;
class HeroCardInfo;
class UnitData;

// An attacker's life: green, yellow or red.
class RTSLifeBar : public UIItem {
public:
    static Ref<RTSLifeBar> Follow(Ptr<Node> point);  // none outside of battles
    void SetLife(float share);

private:
    void OnBind(Binder& node) override;
    Ref<AdvancedImage> mFill;
};

// A defender's life, shown once it was hit. An enemy's hero has a card above it from the beginning.
class RTSUnitLifeBar : public UIItem {
public:
    enum class ProgressColorType { White = 0, Red = 1 };  // nobody uses White yet

    static Ref<RTSUnitLifeBar> Follow(Ptr<Node> point);
    void SetLife(float share, ProgressColorType type = ProgressColorType::Red);
    void ShowHeroCard(Ptr<HeroCardInfo> hero);

private:
    void OnBind(Binder& node) override;
    Ref<Node> mHeroPlace;
    Ref<AdvancedImage> mProgressBackground, mWhiteProgress, mRedProgress;
};

// The life of an event's boss, at the top of the screen.
class RTSUnitBossLifeBar : public UIItem {
public:
    void SetLife(float share);
    void SetLifeByValue(float value, float share);
    void SetTips(const std::string& tips);
    void HideTips();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshProgress();
    void ShowShare(float share);

    Ref<Node> mTipBackground;
    Ref<AdvancedImage> mRedProgress;
    Ref<StyledText> mTip, mLife;
};

// The life of a monster on the campaign's map.
class RTSMonsterLifeBar : public UIItem {
public:
    float Percentage() const;  // nobody asks yet
    void SetPercentage(float share);

private:
    void OnBind(Binder& node) override;
    Ref<Slider> mBar;
};

// Shown over a unit that he taps while he scouts or arranges his own buildings: its strength, and its range.
class RTSUnitInfoPanel : public UIItem {
public:
    RTSUnitInfoPanel();
    ~RTSUnitInfoPanel() override;
    // Replaces the panel that is open.
    static void Open(Ptr<Node> follow, Ptr<Node> entity, Ptr<UnitData> data);

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void Launch(Ptr<UnitData> data, Ptr<Node> entity);
    void LoadRange(const UnitData& data);
    void SyncAttackRange();

    struct Range;
    const std::unique_ptr<Range> mRange;
    Ref<Node> mEntity;
    Ref<StyledText> mName, mHealth, mAttack;
};
