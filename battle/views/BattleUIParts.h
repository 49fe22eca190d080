#pragma once
// The small parts of a battle's controls: cards for troops and skills, icons that fly over them, and a reward's line.

#include "engine/anim/Tween.h"
#include "ui/items/ItemPresenter.h"

class Animator;
class ClickAndDragAreMutuallyButton;
class RTSBattleLayer;
class RTSBattleUI;
class RTSSkill;

// A hero whose troop can be sent.
class RTSBattleUI_NodeTroop : public UIItem {
public:
    void SetOwner(RTSBattleUI* owner) { mOwner = owner; }
    void Launch(const std::string& heroUid);
    void SetAsSelected(const std::string& troopUuid);
    void SetGray(bool isGray) { mCard->SetGray(isGray); }  // the hero's troop has fallen
    const std::string& UUID() const { return mHeroUuid; }  // empty without a hero

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnClick();

    RTSBattleUI* mOwner = nullptr;
    std::string mHeroUuid;
    Ref<Node> mTroopPlace;
    Ref<Animator> mAnimator;
    Ref<ItemPresenter> mCard;
};

// A hero's skill, or the move skill, which needs no hero. It is cast by a tap on the ground, or dragged there.
class RTSBattleUI_NodeSkill : public UIItem {
public:
    // The skill's description is shown above `top`.
    void SetOwner(RTSBattleUI* owner, Ptr<Node> top, int32_t index);
    void LaunchDefault();
    void Launch(const std::string& heroUid);
    void UpdateMoraleCost();  // after a cast: the next one is dearer
    void SetAsSelected(int32_t skillId);
    int32_t SkillId = 0;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ListenTo(Ptr<ClickAndDragAreMutuallyButton> button);
    void ShowFace(bool isDefault);
    void ShowCost();
    void ShowIfAffordable(float morale);
    void OnSelect();
    void OnLongPress(bool begins);
    void OnDrag(PointerEvent* event);
    void OnDragEnd(PointerEvent* event);
    bool CanBeCast() const { return mSkill || mMoveFace->IsActive(); }

    RTSBattleUI* mOwner = nullptr;
    Ref<Node> mDescriptionPlace, mSkillPlace, mMoveFace;
    int32_t mIndex = 0;
    Ref<RTSSkill> mSkill;                              // null for the move skill
    int32_t mCostBeforeDiscount = 0, mMoraleCost = 0;  // the cost before and after the robot's discount
    Ref<Animator> mAnimator;
    Ref<ItemPresenter> mSkillCard;
    Ref<AdvancedImage> mMoveIcon, mMoveBackground, mChosenRing;
    Ref<ClickAndDragAreMutuallyButton> mSkillButton, mMoveButton;
    Ref<StyledText> mCostText;
};

// A layer in which icons fly up from a place on the battlefield.
class FlyMoraleEffect : public UIItem {
public:
    // Flies to a place on the screen. Without a copy the item itself flies, and is destroyed at the end.
    void PlayEffect(Ptr<Node> item, const Vector3& beginPos, const Vector3& endPos, Callback<> onFlyEnd,
                    bool cloneItem);
    // A copy with another picture, which only rises.
    void PlayGoodsEffect(Ptr<Node> item, const Vector3& beginPos, const std::string& icon);
    void StopEffect();

private:
    void OnDestroy() override;
    Ref<TweenSequence> Rise(const Ref<Node>& item, const Vector3& beginPos);
    void RemoveItem(const Ref<Node>& item);

    RefList<Node> mFlying;
};

class ToastReward : public UIItem {
public:
    void Launch(const Ref<ItemPresenterInfo>& item);
    void Launch(const std::string& iconName, int64_t count);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowNumber(int64_t count);

    Ref<Node> mRewardPlace;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mCount;
    Ref<ItemPresenter> mRewardCard;
};
