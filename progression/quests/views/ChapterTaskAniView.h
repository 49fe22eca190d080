#pragma once
// A chapter introduces itself.

#include "ui/core/UIView.h"

class ChapterTaskAniView : public UIView {
public:
    static void Open();  // nothing unless a chapter is open

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void ShowView();
    void FadeOut();
    void OnClickFullScreenBtn();

    Ref<UIHotImage> mSprBG;
    Ref<StyledText> mLblChapterNum, mLblChapterName;
    RefList<StyledText> mDescLabels;
    Ref<Node> mLblTips;
};
