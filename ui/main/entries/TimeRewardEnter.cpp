/*
 * Drives one prefab with three looks from a timer that ticks every second. At each tick the
 * subclass's CurrentFace decides whether the button is visible, which look it has and what it
 * says. The subclasses exclude one another through their conditions: a pending verification hides
 * both rewards, and a current treasure hides the online reward even while the treasure itself is
 * still locked.
 */
#include "ui/main/entries/TimeRewardEnter.h"

#include "activities/battles/thronetreasure/ThroneTreasures.h"
#include "activities/tasks/timerwd/TimeRwds.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Animator.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/profile/ResPedLarVerifyController.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/QuestJumperController.h"
#include "ui/ViewParts.h"

namespace {

// Before there is a player system, nothing counts as asked.
bool IsVerificationAsked() { return Systems().Player() && Systems().Player()->ResPedLarVerifyCtrl.MainEntranceShow(); }

// The subtraction is done in 64 bits, so only the remaining span has to fit into 32, not the
// timestamp.
std::string TimeUntil(int64_t worldSeconds) {
    return TimeHelper::GetFullTimeStringBySeconds(
        static_cast<int32_t>(worldSeconds - TimeHelper::GetWorldTimestampInSec()));
}

}  // namespace

TimeRewardEnter::TimeRewardEnter() : MainEntryItem(AtHome(), QuestJumperPlayerEvent::UIMain_TimeReward) {
    SetAsset("uimain/prefab/timerewardenter.assetbundle");
}

void TimeRewardEnter::OnBind(Binder& node) {
    // The indices are the values of Look: Counting 0, Ready 1, Verification 2. OnTick picks the
    // face by that number, so the two orders must stay the same. Only the first two have a picture
    // to swap.
    node("mNodeTimeReward1", mFaces[0])("mNodeTimeReward1/mLblTime1", mTexts[0]);
    node("mNodeTimeReward2", mFaces[1])("mNodeTimeReward2/mLblTime2", mTexts[1]);
    node("mNodeTimeReward1/Icon", mPictures[0])("mNodeTimeReward2/Icon", mPictures[1]);
    node("mNodeResPedLarVerify3", mFaces[2])("mNodeResPedLarVerify3/mVerifyLbl3", mTexts[2]);
}

void TimeRewardEnter::OnInitializeComponent() {
    Timer::Every(1, {this, &TimeRewardEnter::OnTick}).AddTo(Disposables());
    const auto pressed = [this] {
        QuestJumperController::Report(GuideHandType);
        // Updates the look right after a press instead of waiting for the timer.
        OnTick();
    };
    OnPressed = {this, pressed};
    OnTick();
}

void TimeRewardEnter::OnTick() {
    UpdateVisibility();
    const std::optional<Face> face = CurrentFace();
    // Stored before the early return, so a hidden button has no look. When Counting turns to
    // Ready, before is still Counting and OnResume is skipped; one tick later before is Ready and
    // the bounce starts.
    const std::optional<Look> before = std::exchange(mShownLook, face ? std::optional(face->Look) : std::nullopt);
    if (!face) return;
    const auto faceIndex = static_cast<size_t>(face->Look);
    for (size_t i = 0; i < mFaces.size(); ++i) mFaces[i]->SetActive(i == faceIndex);
    mTexts[faceIndex]->SetText(face->Text);
    // A reward that has just become ready lies still for a second.
    if (mShownLook != Look::Ready || before == Look::Ready) OnResume();
}

void TimeRewardEnter::OnResume() {
    // The first test is needed because an empty optional also differs from Counting, and a hidden
    // button would bounce.
    Root()->Get<Animator>()->SetBool("Jump", mShownLook && mShownLook != Look::Counting);
}

// ---- the three ----

std::optional<TimeRewardEnter::Face> OnlineRewardEnter::CurrentFace() const {
    const std::optional<int64_t> next = TimeRwd::NextRewardTime();
    if (!next || !TimeRwd::ShouldShowEnter() || IsVerificationAsked() || ThroneTreasure::GetCurrentReward()) return {};
    // The moment of the reward itself already counts as ready.
    if (TimeHelper::GetWorldTimestampInSec() < *next) return Face{Look::Counting, TimeUntil(*next)};
    return Face{Look::Ready, Lang::GetString(Lang::ClaimIt)};
}

void OnlineRewardEnter::OnPress() { TimeRwd::ShortCutClick(); }

// It takes the other reward's place, so it must look like something else.
void ThroneTreasureEnter::OnInitializeComponent() {
    TimeRewardEnter::OnInitializeComponent();
    for (const Ref<AdvancedImage>& picture : mPictures)
        picture->SetSprite(SpriteCollectionManager::GetSprite("main_treasure"));
}

std::optional<TimeRewardEnter::Face> ThroneTreasureEnter::CurrentFace() const {
    const std::optional<ThroneTreasure::Window> treasure = ThroneTreasure::GetCurrentReward();
    if (!treasure || !ThroneTreasure::IsUnlocked() || IsVerificationAsked()) return {};
    // Both looks show a time here. If it opens at 160 and closes at 400, then at 100 it counts
    // down 60 seconds, and from 160 on it is ready and shows the 240 left to claim it.
    if (TimeHelper::GetWorldTimestampInSec() < treasure->Opens())
        return Face{Look::Counting, TimeUntil(treasure->Opens())};
    return Face{Look::Ready, TimeUntil(treasure->Closes())};
}

void ThroneTreasureEnter::OnPress() { ThroneTreasure::ShowView(); }

std::optional<TimeRewardEnter::Face> ResPedLarEnter::CurrentFace() const {
    if (!IsVerificationAsked()) return {};
    return Face{Look::Verification, Lang::GetString(164742)};  // "Verify"
}

void ResPedLarEnter::OnPress() {
    Systems().Player()->ResPedLarVerifyCtrl.ShowResPedLarVerifyView("from mainview enter");
}
