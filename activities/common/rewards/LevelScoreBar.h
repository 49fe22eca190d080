#pragma once
// A level in large digits, and below them how far it is to the next one:
//
//   mLevel = activity/prefab/levelscorebar w240
//   mLevel->ShowLevel(progress.Level);
//   mLevel->ShowScore(progress.Score, progress.LvUpNeedScore);

#include "ui/core/UIObject.h"

class LevelScoreBar : public UIItem {
public:
    enum class DigitStyle { Blue = 1, Golden = 2 };
    void ShowLevel(int32_t level, DigitStyle style = DigitStyle::Golden);  // level 0 has no digit
    void ShowScore(int64_t score, int64_t needed);
    void ShowHighest();  // there is nothing to reach any more
    void SetFill(double fill);

private:
    void OnBind(Binder& node) override;

    RefList<UIHotImage> mDigits;  // thousands to units
    Ref<Slider> mProgress;
    Ref<StyledText> mScore;
};
