/*
 * The page holds nodes and the state of the animation. The draw and its result live in the
 * activity, so closing the page during a spin doesn't lose the prize.
 */
#pragma once
// The daily wheel: he swipes it, and it spins until the server has answered.

#include "ui/alerts/UIAlertBody.h"

class HeroPhotoItem;
class ItemPresenter;
struct PointerEvent;

namespace SignInLottery {

class ActivitySignInLotteryActivity;

class ActivitySignInLottery : public UIAlertBody {
public:
    ActivitySignInLottery();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

    void RefreshView();
    void ClearPlaces();
    void ShowRewards();
    void ShowHero();
    void ShowStars();
    void ShowDrawsLeft();

    void OnTouchMoved(PointerEvent* event);
    void OnTouchEnded(PointerEvent* event);
    // A draw goes from here through FollowDraw, StopAtPrize, ShowPrize and EndDraw to Rest.
    void KeepTurning();
    void FollowDraw();
    void StopAtPrize();
    void ShowPrize();
    void EndDraw();
    void Rest();
    void TurnTo(float angle, double seconds, Callback<> then);
    void SetAngle(float angle);
    bool MayDraw() const;

    const Ref<ActivitySignInLotteryActivity> mActivity;
    Ref<HeroPhotoItem> mPhoto;
    Ref<AdvancedImage> mHeroPicture;
    Ref<UIHotImage> mBackground;
    // mPlaceStars and mPlaceCards go by node, not by the server's position.
    RefList<Node> mStars, mStarEffects, mGlows, mPlaceStars;
    RefList<ItemPresenter> mPlaceCards;
    Ref<Node> mGreatPrizePart, mDisc, mLight, mShining, mDrawn, mEventCatcher;
    Ref<StyledText> mGreatPrizeCount, mStartHint;
    bool mIsSpinning = false;  // from the swipe until its rewards are shown
    // In degrees, less than a full turn either way.
    float mAngle = 0;
    // The count at the last ShowStars; a different one makes the newest star shine.
    int32_t mShownStars = 0;
};

}  // namespace SignInLottery
