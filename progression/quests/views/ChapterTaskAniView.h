#pragma once
// A chapter introduces itself.

#include "ui/core/UIView.h"

class ChapterTaskAniView : public UIView {
public:
    static void Open();  // nothing unless a chapter is open

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void ShowChapter();
    void FadeOut();
    void CloseAndGoOn();

    Ref<UIHotImage> mPicture;
    Ref<StyledText> mNumber, mName;
    RefList<StyledText> mLines;
    Ref<Node> mTapToContinue;
};
