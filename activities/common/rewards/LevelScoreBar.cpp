/*
 * Shows a level digit by digit and fills a slider with the share of the score needed for the next
 * one.
 */
#include "activities/common/rewards/LevelScoreBar.h"

#include <ranges>

#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"

void LevelScoreBar::OnBind(Binder& node) {
    node("Digits/mSprLv{0}", mDigits, 4)("mSprProgress", mProgress)("mSprProgress/mLblScore", mScore);
}

void LevelScoreBar::ShowLevel(int32_t level, DigitStyle style) {
    // Runs from the units up. Level 105 gives 5, 0 and 1, and hides the thousands, as 105 < 1000.
    // Comparing the level, not the digit, keeps the inner 0 visible.
    int32_t placeValue = 1;
    for (const Ref<UIHotImage>& digit : mDigits | std::views::reverse) {
        const int32_t number = std::max(level, 0) / placeValue % 10;
        digit->SetActive(level >= placeValue);
        digit->SetHotImageId(Format("GentleSecretNum_{0}_{1}", static_cast<int32_t>(style), number));
        placeValue *= 10;
    }
}

void LevelScoreBar::ShowScore(int64_t score, int64_t needed) {
    mScore->SetText(Format("{0:N0}/{1:N0}", score, needed));
    SetFill(BarFill::Share(static_cast<double>(score), static_cast<double>(needed)));
}

void LevelScoreBar::ShowHighest() {
    mScore->SetText("0/0");  // there is no next level to fill the bar for
    SetFill(1);
}

void LevelScoreBar::SetFill(double fill) { mProgress->SetValue(static_cast<float>(fill)); }
