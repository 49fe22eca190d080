#include "activities/common/rewards/LevelScoreBar.h"

#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"

void LevelScoreBar::OnBind(Binder& node) {
    node("Digits/mSprLv{0}", mDigits, 4)("mSprProgress", mProgress)("mSprProgress/mLblScore", mScore);
}

void LevelScoreBar::ShowLevel(int32_t level, int32_t style) {
    int32_t place = 1;
    for (size_t i = mDigits.size(); i-- > 0; place *= 10) {
        mDigits[i]->SetActive(level >= place);
        mDigits[i]->SetHotImageId(Format("GentleSecretNum_{0}_{1}", style, std::max(level, 0) / place % 10));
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
