/*
 * Fills and drives the widgets shown over a city's buildings: a tappable bubble with an icon and
 * optional help text, the bar of a running queue, and plates for name, lock and level. OnBind ties
 * the members to nodes by path, and the setters then write into them. Timers and the queue
 * subscription go into the item's disposables; the method that starts them clears these first, so
 * a second call replaces the old run. Bubbles share one string, the name last given to one of
 * them.
 */
#include "ui/main/HudBuildingItems.h"

#include "activities/games/storybook/StoryBookActivity.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/Tween.h"
#include "engine/core/Slot.h"
#include "engine/text/Utf.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "foundation/basic/Agent.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"
#include "ui/controls/BarFill.h"

// ---- the bubble ----

namespace {
Slot<std::string> latestBubbleName;
}

std::string& HudBuildingBubble::LatestBubbleName() { return latestBubbleName.Get(); }

void HudBuildingBubble::OnBind(Binder& node) {
    node("Node/Anm/HelpSupport", mHelpSupport);
    node("Node/Anm/HelpSupport/DOText", mHelpText);
    node("Node/Anm/BubbleButton", mBubble, &HudBuildingBubble::OnClick);
    node("Node/Anm/BubbleButton/BubbleImg", mIcon);
}

void HudBuildingBubble::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    mGuide.AddIdentify(mBubble->GetNode(),
                       {Hudbuildingbubble_4132100, Hudbuildingbubble_30130600, Hudbuildingbubble_25110500,
                        Hudbuildingbubble_25110700, Hudbuildingbubble_25120500, Hudbuildingbubble_25140500});
}

void HudBuildingBubble::SetIcon(const std::string& spriteName) {
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(spriteName));
    mIcon->SetActive(true);
}

void HudBuildingBubble::SetScale(float scale) { mIcon->GetNode()->SetLocalScale({scale, scale, 1}); }

void HudBuildingBubble::SetBubbleBgStyle(BubbleStyleType style) {
    // Indexed by the value of BubbleStyleType, so the order must match it: Golden is 0, Lower is
    // 2. A new style needs its sprite here at the same place.
    constexpr const char* sprites[] = {"hud_bubble_golden", "hud_bubble_normal", "hud_bubble_lower"};
    mBubble->SetSprite(SpriteCollectionManager::GetSprite(sprites[static_cast<size_t>(style)]));
    // Has to follow SetSprite, as the size is taken from the sprite now set.
    mBubble->SetNativeSize();
    // The old ring goes on each call, so asking for Golden twice doesn't leave two of them.
    if (mGoldenEffect) DestoryItem(mGoldenEffect);
    if (style != BubbleStyleType::Golden) return;
    mGoldenEffect = AddSubitemToNode<E_HudBuildingBubble_guangquan>(mBubble->GetNode());
    mGoldenEffect->SetAsBottomUI();
    // What is free now isn't hidden by the bar of the building behind.
    Root()->GetOrAdd<Canvas>()->SetSortNumber(static_cast<int>(ViewLayer::Hud) + 1);
}

void HudBuildingBubble::SetBubbleBgVisiable(bool visible) { mBubble->SetActive(visible); }

void HudBuildingBubble::SetDOText(const std::string& text) {
    // Holds its own copy of the text, since the timer runs it long after the caller's string may
    // be gone.
    const auto toggle = [this, text] {
        mHelpSupport->SetActive(!mHelpSupport->IsActive());
        mHelpText->SetText("");
        // Looks at the state after the flip: when the help has just been switched off, there is
        // nothing to type.
        if (!mHelpSupport->IsActive()) return;
        // Cuts by UTF-16 units rather than bytes, so a letter of several UTF-8 bytes isn't shown
        // in halves.
        const auto showLetters = [this, text](int32_t units) { mHelpText->SetText(Utf16Sub(text, 0, units)); };
        Tween::Value<int32_t>(this, 0, static_cast<int32_t>(Utf16Length(text)), 1, {this, showLetters});
    };
    // Without this, a second call would leave two timers flipping the same node against each
    // other.
    ClearDisposable();
    Timer::Every(5, {this, toggle}).AddTo(Disposables());
    Timer::EveryFrame({this, &HudBuildingBubble::KeepHelpOnScreen}).AddTo(Disposables());
}

// While the building is on the screen, all its words are; without it, none.
void HudBuildingBubble::KeepHelpOnScreen() {
    constexpr float edge = 8;
    const float reach = mHelpSupport->Size().x / 2;
    const Rect screen = Agent::windows()->LocalRect();
    const auto onScreen = [this](float x) {
        // Measured from the parent, which the shift below doesn't move; measured from the help
        // itself, each frame's shift would disturb the next one.
        return Agent::windows()->LocalPoint(mHelpSupport->Parent()->WorldPoint({x, 0, 0})).x;
    };
    const float low = onScreen(-reach), high = onScreen(reach), scale = (high - low) / (2 * reach);
    // A parent scaled to nothing gives 0, by which the shift can't be divided.
    if (scale <= 0) return;
    // With a screen from -375 to 375, a help from 300 to 420 and scale 1, the right edge asks for
    // 367 - 420 = -53 and the left one for -667; the larger, -53, wins. If it fits neither way,
    // the left edge wins.
    const float shift = std::max(std::min(0.0f, screen.XMax() - edge - high), screen.x + edge - low) / scale;
    // A shift of half the width or more means that the bubble's own middle has passed the margin.
    // Hidden by scale, because the toggle reads the active flag as its state.
    mHelpSupport->SetLocalScale(std::abs(shift) < reach ? Vector3::One : Vector3{});
    mHelpSupport->SetAnchoredPosition({shift, 0});
}

void HudBuildingBubble::SetCustomRootName(int32_t type, int32_t pos, int32_t bubbleType) {
    // Type 12 at place 3 with bubble type 5 gives "12_3_5". Each call overwrites the shared name.
    LatestBubbleName() = Format("{0}_{1}_{2}", type, pos, bubbleType);
    Root()->SetName(LatestBubbleName());
}

void HudBuildingBubble::BuildingClickNotify() {
    // Both other values click alike; whether the tap is swallowed is for the caller to decide.
    if (TriggerType != BubbleTriggerTypeWhenTargetClick::DoNothing) OnClick();
}

void HudBuildingBubble::OnClick() {
    const Ref<HudBuildingBubble> held = this;  // the click removes it
    CallBack.Invoke();
}

// ---- the bar of a queue ----

void HudBuildingProgressBar::OnBind(Binder& node) {
    node("ProgressBar", mProgress);
    node("IconNode", mIconImage);
    node("TimeLabel", mTimeText);
    node("Message", mMessage);
    node("Message/MsgLabel", mMessageText);
}

void HudBuildingProgressBar::StartWithQueue(const std::string& queueUuid) {
    Ptr<QueueInfo> queue = Systems().Queue() ? Queues().GetQueue(queueUuid) : nullptr;
    // An unknown queue leaves the bar as it was, with any earlier subscription still running.
    if (!queue) return;
    mIconImage->SetSprite(SpriteCollectionManager::GetSprite(QueueHelper::GetIconBuyQueue(*queue)));
    ClearDisposable();
    queue->LeftTimeSeconds.Subscribe({this, [this, queue = queue.Raw()] { ShowProgress(*queue); }})
        .AddTo(Disposables());
}

void HudBuildingProgressBar::ShowProgress(const QueueInfo& queue) {
    const int64_t left = queue.LeftTimeSeconds.Value();
    mTimeText->SetText(TimeSpec::SecondsToTimeString(static_cast<int32_t>(left)));
    const double shareLeft = BarFill::Share(static_cast<double>(left), static_cast<double>(queue.Duration));
    // The bar fills up as time runs out: with 50 of 200 seconds left, the share is 0.25 and the
    // fill 0.75.
    mProgress->SetFillAmount(static_cast<float>(1 - shareLeft));
    const std::string extra = queue.Handler ? queue.Handler->ProgressBarExtraInfo : "";
    mMessage->SetActive(!extra.empty());
    mMessageText->SetText(extra);
}

// ---- plates ----

void HudBuildingName::OnBind(Binder& node) {
    node("name_part/NameText", mBuildingName);
    node("TimeText", mTimeText);
}

void HudBuildingName::SetBuildingName(const std::string& name) { mBuildingName->SetText(name); }

void HudBuildingName::ShowTime() {
    ClearDisposable();
    Timer::Every(1, {this, &HudBuildingName::Tick}).AddTo(Disposables());
    // Ticks at once, or the label would show old text until the first second has passed.
    Tick();
}

void HudBuildingName::HideTime() {
    // The timer must stop, as its next Tick could switch the label on again.
    ClearDisposable();
    mTimeText->SetActive(false);
}

void HudBuildingName::Tick() {
    const std::optional<int32_t> left = StoryBook::LeftTime();
    // Without a time left the label is hidden but the timer goes on, so it comes back by itself
    // once there is one.
    mTimeText->SetActive(left.has_value());
    if (left) mTimeText->SetText(Lang::GetString(Lang::TimeLeftBefore) + TimeSpec::SecondsToTimeString(*left));
}

void HudBuildingLock::OnBind(Binder& node) { node("LabelBg/DesText", mCondition); }
void HudBuildingLock::SetUnlockString(const std::string& text) { mCondition->SetText(text); }

void HudBuildingLevel::OnBind(Binder& node) { node("Panel/LevelText", mLevelText); }
void HudBuildingLevel::Refresh(int32_t level) { mLevelText->SetText(std::to_string(level)); }
