#pragma once
// The manual: a page for each level of the main building, with what it unlocks and how to get there.

#include "ui/alerts/UIAlertBody.h"

struct New_Solider_ManualConfigLine;

class NewSoliderManualView : public UIAlertBody {
public:
    static void Open();  // opens the next level that has a page, or else the highest

private:
    void OnBind(Binder& node) override;
    void ShowPage(int32_t index);

    Ref<StyledText> mLevel, mTitle;
    Ref<UIHotImage> mIcon;
    Ref<Node> mMain, mRecommendedMark, mEntries, mPreviousButton, mNextButton;
    int32_t mIndex = -1;
    Ptr<const New_Solider_ManualConfigLine> mPage;
};
