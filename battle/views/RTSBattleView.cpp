/*
 * Puts the fitting controls into the battle's root view and shows numbers, clocks and a skill's
 * description over the fight. Numbers and clocks are requested through static methods, which find
 * the current view and do nothing if there is none. A number belongs to the HUD: it is created or
 * taken from the free queue, jumps once, and comes back through its completion callback. A clock
 * is an item of the view and has itself removed when its time is up or its target is gone.
 * Unloading gives the numbers back to the HUD and drops all references.
 */
#include "battle/views/RTSBattleView.h"

#include "battle/combat/RTSConfigEnums.h"
#include "battle/editor/EditorMainView.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/RTSPlugScene.h"
#include "battle/views/RTSBattleUI.h"
#include "engine/anim/Animator.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "foundation/basic/Agent.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"

// ---- a number ----

void JumpHpItem::OnBind(Binder& node) {
    node("Root", mRoot)("Root/ReduceTxt", mLoss)("Root/AddTxt", mGain)("Root/SkillTxt", mSkillLoss);
}

void JumpHpItem::Jump(const std::string& number, bool isLoss, EnumEffectType type,
                      Callback<Ref<JumpHpItem>> onComplete) {
    // The type matters only for losses; a gain by a skill uses the same text as other gains.
    const Ref<StyledText>& lossText = type == EnumEffectType::Skill ? mSkillLoss : mLoss;
    const Ref<StyledText>& usedText = isLoss ? lossText : mGain;
    // All three are set, because an item from the pool may still show the text of its last jump.
    for (const Ref<StyledText>& text : {mLoss, mGain, mSkillLoss}) text->SetActive(text == usedText);
    usedText->SetText(number);
    // How long the number stays if there is no animator.
    float duration = 1;
    if (Ptr<Animator> animator = mRoot->Get<Animator>()) {
        animator->Play("Jump");
        duration = animator->StateLength();
    }
    // ShowJumpHp passes RemoveJumpHpItem as the callback, so the number returns to the pool by
    // itself.
    mEnd = Timer::After(duration, {this, [this, onComplete] { onComplete(this); }});
}

// ---- a clock ----

void RTSSkillClock::OnBind(Binder& node) { node("ClockSurface", mClockSurface); }

void RTSSkillClock::Launch(const Vector3& place, float duration, const std::string& skillKey) {
    mIsFollowing = false;
    // An exclusive clock is reused and may have followed somebody before.
    mFollowTarget = nullptr;
    mWorldPosition = place;
    Start(duration, skillKey);
}

void RTSSkillClock::Launch(Ptr<Node> followTarget, float duration, const std::string& skillKey) {
    // Kept apart from the target, so that Tick can tell a clock that has lost its target from one
    // that stands at a fixed place.
    mIsFollowing = true;
    mFollowTarget = followTarget;
    // Without a target the clock keeps the position it had, and the first Tick completes it.
    if (mFollowTarget) mWorldPosition = mFollowTarget->Position();
    Start(duration, skillKey);
}

void RTSSkillClock::Start(float duration, const std::string& skillKey) {
    SyncPosition();
    mSkillKey = skillKey;
    mDuration = duration;
    mPassedSeconds = 0;
    // The timers of an earlier run must go first. Otherwise a clock of 5 seconds, restarted after
    // 3, would be ended by the old timer 2 seconds later.
    ClearDisposable();
    Timer::EveryFrame({this, &RTSSkillClock::Tick}).AddTo(Disposables());
    Timer::After(duration, {this, &RTSSkillClock::Complete}).AddTo(Disposables());
}

void RTSSkillClock::Tick() {
    if (mIsFollowing) {
        // A clock whose target is gone ends early, before its duration has passed.
        if (!mFollowTarget) return Complete();
        mWorldPosition = mFollowTarget->Position();
    }
    SyncPosition();
    // After 2 of 5 seconds it is filled to 0.4. A duration of 0 takes the other branch and shows a
    // full clock, so nothing is divided by zero.
    mClockSurface->SetFillAmount(mPassedSeconds < mDuration ? mPassedSeconds / mDuration : 1);
    mPassedSeconds += static_cast<float>(Clock::FrameTime());
}

void RTSSkillClock::SyncPosition() {
    Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer();
    // While there is no camera, the clock stays where it was on the screen.
    if (cameras == nullptr || !cameras->CurrentCamera()) return;
    Vector2 point;
    // The point is wanted in the parent's coordinates, since the anchored position is relative to
    // the parent. If the conversion fails, the clock isn't moved.
    if (Agent::WorldToRectTransformLocalPosition(Root()->Parent(), cameras->CurrentCamera()->GetCamera()->Target(),
                                                 mWorldPosition, point))
        Root()->SetAnchoredPosition(point);
}

void RTSSkillClock::Complete() {
    // Removal drops the view's references while this method is still running; this one keeps the
    // clock alive until the end.
    const Ref<RTSSkillClock> held = this;
    ClearDisposable();
    mFollowTarget = nullptr;
    if (Ptr<RTSBattleView> view = RTSBattleView::Find()) view->RemoveSkillClock(this);
}

// ---- a description ----

void RTSSkillDesc::OnBind(Binder& node) { node("bg", mBackground)("lbl", mText); }

void RTSSkillDesc::Launch(const std::string& desc, int32_t index) {
    constexpr float inwards = -90;
    constexpr int32_t perRow = 3;
    if (desc.empty()) return;
    mText->SetText(desc);
    // Only the first button of each row of three is at the edge: indices 0, 3 and 6 are moved, 1
    // and 2 are not.
    if (index % perRow != 0) return;
    // Text and background move together. Their x is set to -90, not shifted by it, and y stays.
    for (Ptr<Node> part : {Ptr<Node>(mBackground), Ptr<Node>(mText->GetNode())})
        part->SetAnchoredPosition({inwards, part->AnchoredPosition().y});
}

// ---- the view ----

Ptr<RTSBattleView> RTSBattleView::Find() {
    Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer();
    return views != nullptr ? Cast<RTSBattleView>(views->BattleView()) : nullptr;
}

// The scene stays visible under it, without a bar.
void RTSBattleView::OnCreateProvider() {
    SetActionBar(EProviderType::None);
    ActionProvider->SetNeedBlockScene(false);
}

void RTSBattleView::OnBind(Binder& node) {
    node("BattleUIParent", mControlsPlace);
    node("SkillDescParent", mSkillDescriptionPlace)("SkillClockParent", mClocksPlace);
}

void RTSBattleView::OnInitializeComponent() {
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    // Without a battle the view stays empty.
    if (!battle) return;
    // Exactly one set of controls is added; all kinds of battle without a case get the usual one.
    switch (battle->PreparationData().GameType) {
        case EnumRTSGameType::RTS_Editor: AddSubitemToNode<EditorMainView>(mControlsPlace); break;
        case EnumRTSGameType::RTS_PLUG_Animation: RTSPlug::AddMainView(*this, mControlsPlace); break;
        default: AddSubitemToNode<RTSBattleUI>(mControlsPlace);
    }
}

void RTSBattleView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    DestroyAllItem();
    Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer();
    // The HUD created these numbers, so it gets them back. The member is emptied before the loop,
    // which leaves no reference to them in it.
    for (const Ref<JumpHpItem>& item : std::exchange(mLifeNumbers, {}))
        if (item && views != nullptr && views->HudView()) views->HudView()->DestroyHud(item, /*needCache=*/true);
    // The queue holds only items that are in mLifeNumbers too, so there is nothing more to
    // destroy.
    mFreeLifeNumbers.clear();
    mExclusiveSkillClocks = {};
    mSkillDescription = nullptr;
}

// ---- numbers ----

void RTSBattleView::ShowJumpHp(Ptr<Node> point, const std::string& number, bool isLoss, EnumEffectType type) {
    Ptr<RTSBattleView> view = Find();
    if (!view) return;
    if (const Ref<JumpHpItem> item = view->CreateJumpHpItem(point, {}, /*forceCreate=*/false))
        item->Jump(number, isLoss, type, {view, &RTSBattleView::RemoveJumpHpItem});
}

void RTSBattleView::PreLoadJumpHp(Ptr<Node> point) {
    // Creation is forced, because a free number would otherwise be taken and put back, and the
    // pool wouldn't grow. Three calls add three numbers.
    if (Ptr<RTSBattleView> view = Find())
        view->RemoveJumpHpItem(view->CreateJumpHpItem(point, {}, /*forceCreate=*/true));
}

Ref<JumpHpItem> RTSBattleView::CreateJumpHpItem(Ptr<Node> target, const Vector3& offset, bool forceCreate) {
    Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer();
    Ptr<HudView> hud = views != nullptr ? views->HudView() : nullptr;
    if (!hud) return nullptr;
    if (!forceCreate)
        if (Ref<JumpHpItem> item = TakeFreeJumpHpItem(*hud, target, offset)) return item;
    const Ref<JumpHpItem> item = hud->CreateHud<JumpHpItem>(target, offset);
    if (!item) return nullptr;
    item->mIsFree = false;
    // This list keeps the numbers created here, whether in use or free, so that OnUnloaded can
    // find them all.
    mLifeNumbers.push_back(item);
    return item;
}

// None if the pool is empty. Those that the HUD has lost meanwhile are dropped.
Ref<JumpHpItem> RTSBattleView::TakeFreeJumpHpItem(HudView& hud, Ptr<Node> target, const Vector3& offset) {
    while (!mFreeLifeNumbers.empty()) {
        const Ref<JumpHpItem> item = mFreeLifeNumbers.front();
        mFreeLifeNumbers.pop_front();
        Ptr<HudHolder> holder = item ? hud.TryGetHud(item) : nullptr;
        // The HUD no longer knows this one, so it leaves the queue and the next is tried.
        if (!holder) continue;
        holder->FollowTarget = target;
        holder->Offset = offset;
        // Without this reset, RemoveJumpHpItem would take the number for a free one and not accept
        // it back.
        item->mIsFree = false;
        item->Show();
        return item;
    }
    return nullptr;
}

void RTSBattleView::RemoveJumpHpItem(Ref<JumpHpItem> item) {
    Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer();
    Ptr<HudHolder> holder = item && views != nullptr && views->HudView() ? views->HudView()->TryGetHud(item) : nullptr;
    // The exchange marks the number as free and tells whether it already was. A second removal
    // therefore doesn't queue it twice, which would give one number to two units.
    if (!holder || std::exchange(item->mIsFree, true)) return;
    // A hidden number must not go on following its unit.
    holder->FollowTarget = nullptr;
    item->Hide();
    mFreeLifeNumbers.push_back(item);
}

// ---- clocks ----

Ref<RTSSkillClock> RTSBattleView::ExclusiveClock(const std::string& skillKey) {
    // A new key gets an empty entry, filled on the next line. A known key returns the running
    // clock, which the caller's Launch then restarts.
    Ref<RTSSkillClock>& clock = mExclusiveSkillClocks[skillKey];
    if (!clock) clock = AddSubitemToNode<RTSSkillClock>(mClocksPlace);
    return clock;
}

void RTSBattleView::CreateSkillClock(const Vector3& place, float duration, bool exclusive,
                                     const std::string& skillKey) {
    Ptr<RTSBattleView> view = Find();
    if (!view) return;
    // Clocks that aren't exclusive are not recorded, so several with the same key can run side by
    // side.
    const Ref<RTSSkillClock> clock =
        exclusive ? view->ExclusiveClock(skillKey) : view->AddSubitemToNode<RTSSkillClock>(view->mClocksPlace);
    clock->Launch(place, duration, skillKey);
}

void RTSBattleView::CreateSkillClock(Ptr<Node> followTarget, float duration, const std::string& skillKey) {
    if (Ptr<RTSBattleView> view = Find()) view->ExclusiveClock(skillKey)->Launch(followTarget, duration, skillKey);
}

void RTSBattleView::RemoveSkillClock(Ref<RTSSkillClock> clock) {
    if (!clock) return;
    // The key alone isn't enough: a clock that isn't exclusive may share it, and its end must not
    // remove the entry of the exclusive one.
    if (const Ref<RTSSkillClock>* exclusive = mExclusiveSkillClocks.Find(clock->SkillKey());
        exclusive && *exclusive == clock)
        mExclusiveSkillClocks.Remove(clock->SkillKey());
    DestoryItem(clock);
}

// ---- the description ----

void RTSBattleView::CreateSkillDesc(const Vector3& worldPosition, const std::string& desc, int32_t index) {
    // The old description goes first, so there is one at most.
    RemoveSkillDesc();
    mSkillDescription = AddSubitemToNode<RTSSkillDesc>(mSkillDescriptionPlace);
    mSkillDescription->Root()->SetPosition(worldPosition);
    mSkillDescription->Launch(desc, index);
}

void RTSBattleView::RemoveSkillDesc() {
    // The member is cleared before the item is destroyed, so a second call finds nothing to do.
    if (const Ref<RTSSkillDesc> desc = std::exchange(mSkillDescription, nullptr)) DestoryItem(desc);
}
