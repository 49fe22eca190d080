#pragma once
// The root view of a battle. It holds the controls, and what units and skills show on the screen: numbers that rise
// over units, clocks for durations, and the description of a skill whose button is held. Without this view nothing is
// shown.

#include <deque>

#include "engine/core/OrderedMap.h"
#include "ui/bars/UIActionBarBaseView.h"

class HudView;
enum class EnumEffectType;

// A number over a unit whose life has changed.
class JumpHpItem : public UIItem {
public:
    void Jump(const std::string& number, bool isLoss, EnumEffectType type, Callback<Ref<JumpHpItem>> onComplete);

private:
    friend class RTSBattleView;
    void OnBind(Binder& node) override;

    Ref<Node> mRoot;
    Ref<StyledText> mLoss, mGain, mSkillLoss;
    SerialDisposable mEnd;
    bool mIsFree = false;  // in the pool
};

// A clock over a place or a moving unit. It fills as the time passes.
class RTSSkillClock : public UIItem {
public:
    void Launch(const Vector3& place, float duration, const std::string& skillKey);
    void Launch(Ptr<Node> followTarget, float duration, const std::string& skillKey);
    const std::string& SkillKey() const { return mSkillKey; }

private:
    void OnBind(Binder& node) override;
    void Start(float duration, const std::string& skillKey);
    void Tick();
    void SyncPosition();
    void Complete();

    Ref<AdvancedImage> mClockSurface;
    Ref<Node> mFollowTarget;
    bool mIsFollowing = false;
    Vector3 mWorldPosition;
    float mPassedSeconds = 0, mDuration = 0;
    std::string mSkillKey;
};

class RTSSkillDesc : public UIItem {
public:
    // `index` is the button's; at the screen's edge the description is moved inwards.
    void Launch(const std::string& desc, int32_t index);

private:
    void OnBind(Binder& node) override;
    Ref<Node> mBackground;
    Ref<StyledText> mText;
};

class RTSBattleView : public UIActionBarBaseView {
public:
    static Ptr<RTSBattleView> Find();  // none outside of battles

    // ---- numbers, out of a pool: first in, first out ----
    static void ShowJumpHp(Ptr<Node> point, const std::string& number, bool isLoss, EnumEffectType type);
    static void PreLoadJumpHp(Ptr<Node> point);  // one more for the pool
    Ref<JumpHpItem> CreateJumpHpItem(Ptr<Node> target, const Vector3& offset, bool forceCreate);
    void RemoveJumpHpItem(Ref<JumpHpItem> item);

    // ---- clocks. One that is exclusive, or follows somebody, is the only one of its key: a later call restarts it
    static void CreateSkillClock(const Vector3& place, float duration, bool exclusive, const std::string& skillKey);
    static void CreateSkillClock(Ptr<Node> followTarget, float duration, const std::string& skillKey);
    void RemoveSkillClock(Ref<RTSSkillClock> clock);

    // ---- the description, of which there is one ----
    void CreateSkillDesc(const Vector3& worldPosition, const std::string& desc, int32_t index);
    void RemoveSkillDesc();

    void OnUnloaded() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    Ref<JumpHpItem> TakeFreeJumpHpItem(HudView& hud, Ptr<Node> target, const Vector3& offset);
    Ref<RTSSkillClock> ExclusiveClock(const std::string& skillKey);

    Ref<Node> mControlsPlace, mSkillDescriptionPlace, mClocksPlace;
    RefList<JumpHpItem> mLifeNumbers;
    std::deque<Ref<JumpHpItem>> mFreeLifeNumbers;
    OrderedMap<std::string, Ref<RTSSkillClock>> mExclusiveSkillClocks;
    Ref<RTSSkillDesc> mSkillDescription;
};
